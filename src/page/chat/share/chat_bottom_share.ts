import { navigator } from '@/kernel/navigator'
import type { ShareResult } from './share_function'

/** The options of the share sheet, which the whole app uses. */
export interface ChatBottomShare {
  title?: string
  /** The shared link, or a text that contains one. */
  link: string
  /** Shows a button beside the link. The button opens a picture to save. Without it, a label is shown. */
  showImageButton?: boolean
  /** The picture that the button opens, in Base64. Without it, the button calls `onImageTap`. */
  poster?: string | null
  onImageTap?: () => void
  onShareResult?: ShareResult
  hideLinkRow?: boolean
}

/** Opens the share sheet. It stays open after sharing, so that the player can share with another app, too. */
const open = (share: ChatBottomShare) =>
  navigator.sheet(() => import('./chat_bottom_share.vue'), { ...share }).layer

/** Shares a bet. */
export const chatShareTap = (link: string) => open({ link })

/** Shares the player's invitation link. `onImageTap` opens the poster that goes with it. */
export const referEranShareTap = (
  title: string,
  link: string,
  onShareResult: ShareResult,
  onImageTap: () => void,
) => open({ title, link, showImageButton: true, onShareResult, onImageTap })

/** Shares a text that already contains a link, so the sheet has no separate row for the link. */
export const turntableShareTap = (text: string, onShareResult: ShareResult) =>
  open({ link: text, hideLinkRow: true, onShareResult })

export const jackpotShareTap = (link: string, onShareResult: ShareResult, poster: string | null) =>
  open({ link, showImageButton: true, poster, onShareResult })
