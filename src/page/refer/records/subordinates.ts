import type { SubordinateDataRecord } from '@/api/refer/subordinate_data_bean'
import { navigator } from '@/kernel/navigator'
import type { ReferEranPageState } from '../controls/refer_eran_page_state'

export const numberOf = (member: SubordinateDataRecord) => member.uid ?? member

/** Opens a sheet with the players whom a player (`uid`) has invited. Each of them can open another such sheet. */
export function openSubordinates(uid: number | null, range: ReferEranPageState, isDeeper = false) {
  const mask = isDeeper ? 'transparent' : undefined
  void navigator.sheet(
    () => import('./refer_eran_subordinate_page.vue'),
    { uid: uid ?? 0, range, isDeeper },
    { mask },
  )
}
