import { navigator } from '@/kernel/navigator'
import type { ShareResult } from './share_function'

/** What the app's one share sheet can be given. */
export interface ChatBottomShare {
  title?: string
  /** What is shared. */
  link: string
  /** Beside the link stands a button for a picture, instead of a label. */
  showImageButton?: boolean
  /** That picture, in Base64; without it the button runs `onImageTap`. */
  poster?: string | null
  onImageTap?: () => void
  onShareResult?: ShareResult
  hideLinkRow?: boolean
}

/** Sharing leaves it open, so that the player can go on to the next target; whoever has enough of it closes it. */
const open = (share: ChatBottomShare) =>
  navigator.sheet(() => import('./chat_bottom_share.vue'), { ...share }).layer

/** Shares a bet. */
export const chatShareTap = (link: string) => open({ link })

/** `onImageTap` opens the player's poster. */
export const referEranShareTap = (
  title: string,
  link: string,
  onShareResult: ShareResult,
  onImageTap: () => void,
) => open({ title, link, showImageButton: true, onShareResult, onImageTap })

/** `text` holds the link, too. */
export const turntableShareTap = (text: string, onShareResult: ShareResult) =>
  open({ link: text, hideLinkRow: true, onShareResult })

export const jackpotShareTap = (link: string, onShareResult: ShareResult, poster: string | null) =>
  open({ link, showImageButton: true, poster, onShareResult })
