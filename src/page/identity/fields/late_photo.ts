import { navigator, type RouteName } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'

export type Side = 'frontProof' | 'backProof'

/**
 * Storage key for the page and the side of the document that a photo is taken for. Android may close the app while
 * the camera is open, and pass on the photo at the next start.
 */
const TAKEN_FOR = 'kyc_photo_for'
let late: { side: Side; photo: File } | null = null

export const expectPhoto = (side: Side) =>
  void KxSharedPrefsUtil.setJson(TAKEN_FOR, { page: navigator.page?.name, side })
export const forgetPhoto = () => void KxSharedPrefsUtil.remove(TAKEN_FOR)

/** Reopens the page that the photo was taken for. */
export function bringBack(photo: File) {
  const target = KxSharedPrefsUtil.getJson<{ page: RouteName; side: Side }>(TAKEN_FOR)
  forgetPhoto()
  if (!target || !session.isLoggedIn) return
  late = { side: target.side, photo }
  ;(navigator.toNamed as (page: RouteName) => unknown)(target.page)
}

export function takeLatePhoto(side: Side) {
  if (late?.side !== side) return null
  const { photo } = late
  late = null
  return photo
}
