import { navigator, type RouteName } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'

export type Side = 'frontProof' | 'backProof'

/** Whose photo is being taken: the camera may end the app, and the photo comes with the next start. */
const TAKEN_FOR = 'kyc_photo_for'
let late: { side: Side; photo: File } | null = null

export const expectPhoto = (side: Side) =>
  void KxSharedPrefsUtil.setJson(TAKEN_FOR, { page: navigator.page?.name, side })
export const forgetPhoto = () => void KxSharedPrefsUtil.remove(TAKEN_FOR)

/** Leads the player back to the page that he has taken it for. */
export function bringBack(photo: File) {
  const wish = KxSharedPrefsUtil.getJson<{ page: RouteName; side: Side }>(TAKEN_FOR)
  forgetPhoto()
  if (!wish || !session.isLoggedIn) return
  late = { side: wish.side, photo }
  ;(navigator.toNamed as (page: RouteName) => unknown)(wish.page)
}

export function latePhoto(side: Side) {
  if (late?.side !== side) return null
  const { photo } = late
  late = null
  return photo
}
