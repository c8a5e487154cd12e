import type { MyDataBean } from '@/api/refer/my_data_bean'
import { session } from '@/session/session'
import { totalText } from '../totals/total'

/** How amounts of these figures are written; without a currency of their own, in that of the site. */
export const amountOf =
  ({ currency }: MyDataBean) =>
  (amount: string | null) =>
    totalText(amount, currency ?? session.site.areaCurrency)
