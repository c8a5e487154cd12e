import type { Component } from 'vue'
import type { LazyView } from '@/kernel/lazy_view'
import { navigator } from '@/kernel/navigator'
import type { Checked, TextKey } from '@/translation/message'

export enum KxDialogType {
  /** Cancel and confirm. */
  typeDefault,
  /** Confirm alone. */
  typeSingle,
  typeNoneBtn,
}

export interface KxDialogOptions {
  contentProps?: Record<string, unknown>
  leftBtnString?: TextKey
  rightBtnString?: TextKey
  /** The buttons close nothing themselves. */
  cancelTap?: () => void
  confirmTap?: () => void
  /** Around everything, as in a style sheet: `10px 0`. */
  padding?: string
  /** Around the content alone. */
  contentPadding?: string
  /** Fills the screen up to `padding`. */
  isAutoCalcSize?: boolean
  /** The buttons stay below the content while it scrolls. */
  isButtonOver?: boolean
  /** In pixels. */
  buttonTopMargin?: number
}

export class KxDialogWidget {
  /**
   * Opens a centred dialog around a text or a view of the caller's; `.layer.close()` of what it returns closes it.
   * Content and title are catalogue keys or finished texts.
   */
  static showDialog<Content extends string, Title extends string>(
    content: Checked<Content> | Component | LazyView,
    title: Checked<Title>,
    type: KxDialogType,
    options: KxDialogOptions = {},
  ) {
    return navigator.dialog(() => import('./kx_dialog.vue'), { content, title, type, ...options })
  }
}
