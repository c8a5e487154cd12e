import type { HomePopupBean } from '@/api/home/home_popup_bean'
import type { LazyView } from '@/kernel/lazy_view'

/** The views for the kinds of pop-ups that the app supports. Pop-ups of other kinds are skipped. */
export const views = {
  ad: () => import('./popup_ad_dialog_widget.vue'),
  site: () => import('./popup_site_v2_dialog_widget.vue'),
  wheel: () => import('@/page/turntable/popup_turntable_dialog.vue'),
  firstDeposit: () => import('./popup_first_deposit_dialog_widget.vue'),
} satisfies Record<string, LazyView>

export function kindOf({ type, activityType }: HomePopupBean): keyof typeof views | null {
  if (type === 3) return 'site'
  if (type === 5) return 'ad'
  if (type === 6 && activityType === 12) return 'wheel'
  if (type === 6 && activityType === 9) return 'firstDeposit'
  return null
}

export const isAd = (popup: HomePopupBean) => kindOf(popup) === 'ad'

const byWeight = (popups: HomePopupBean[]) => popups.sort((a, b) => (b.sort ?? 0) - (a.sort ?? 0))

/** Sorts pop-ups by `sort`, the highest first. Ads share one dialog, so they all get the place of the highest ad. */
export function inShowingOrder(popups: HomePopupBean[]): HomePopupBean[] {
  const ads = byWeight(popups.filter(isAd))
  const others = byWeight(popups.filter((popup) => !isAd(popup)))
  const weight = ads[0]?.sort ?? 0
  const place = others.findIndex(({ sort }) => (sort ?? 0) <= weight)
  others.splice(place < 0 ? others.length : place, 0, ...ads)
  return others
}
