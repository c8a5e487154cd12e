import type { Component } from 'vue'
import type { LazyView } from '@/kernel/lazy_view'
import { navigator } from '@/kernel/navigator'
import type { Checked, TextKey } from '@/translation/message'

export enum KxDialogType {
  /** With buttons to cancel and to confirm. */
  typeDefault,
  /** With a single button, to confirm. */
  typeSingle,
  typeNoneBtn,
}

export interface KxDialogOptions {
  contentProps?: Record<string, unknown>
  leftBtnString?: TextKey
  rightBtnString?: TextKey
  /** Called when a button is tapped. The buttons don't close the dialog by themselves. */
  cancelTap?: () => void
  confirmTap?: () => void
  /** The padding of the whole dialog, as in CSS: `10px 0`. */
  padding?: string
  /** The padding of the content. */
  contentPadding?: string
  /** Whether the dialog may fill the whole screen, except for a margin of `padding`. */
  isAutoCalcSize?: boolean
  /** Whether the buttons have a fixed padding around them. `buttonTopMargin` is then ignored. */
  isButtonOver?: boolean
  /** The space above the buttons, in pixels. */
  buttonTopMargin?: number
}

export class KxDialogWidget {
  /** Opens a centred dialog with a text or a view. Texts are translation keys or already translated. */
  static showDialog<Content extends string, Title extends string>(
    content: Checked<Content> | Component | LazyView,
    title: Checked<Title>,
    type: KxDialogType,
    options: KxDialogOptions = {},
  ) {
    return navigator.dialog(() => import('./kx_dialog.vue'), { content, title, type, ...options })
  }
}
