import type { MyDataBean } from '@/api/refer/my_data_bean'
import { session } from '@/session/session'
import { totalText } from '../totals/total'

/**
 * Returns a function that formats amounts in the currency of the given figures, or in the site's if they have none.
 */
export const amountOf =
  ({ currency }: MyDataBean) =>
  (amount: string | null) =>
    totalText(amount, currency ?? session.site.areaCurrency)
