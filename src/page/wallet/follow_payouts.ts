import type { Rain } from '@/api/chat/chat_message_repository'
import type { Tip } from '@/api/wallet/wallet_repository'
import type { ExchangeOrder } from '@/api/wallet/withdraw_bean'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { serverTimeOf } from '@/kernel/server_time'
import { session } from '@/session/session'
import { followPayout, keepLast, openPayout } from './payout'
import { oldOrdersKey } from './stored_orders'
import { TIP } from './tip/give'
import { RAIN } from './tip/rain'
import { WITHDRAWAL } from './withdrawal/withdrawal_record'

/**
 * Tells the player the results of orders that were unknown when the app was closed. Each order is a withdrawal, a tip
 * or a "money rain" (a gift to many players of a chat room).
 */
export function followPayouts() {
  adoptOldOrders()
  const renewBalances = () => locator.find('WalletController').renewBalances().catch(reportError)
  followPayout(WITHDRAWAL, renewBalances)
  followPayout(TIP, renewBalances)
  followPayout(RAIN, renewBalances)
}

/** An order as version 1.4.2 of the app has saved it. */
interface OldOrder {
  /** When the order was sent, by the phone's clock. */
  sent: number
  /**
   * `told`: when the player was told the result, by the phone's clock. `isAnswered`: the server accepted the order.
   */
  told?: number
  isAnswered?: boolean
  about?: { withdrawal?: ExchangeOrder; tip?: Tip; rain?: Rain }
}

/** Converts the open orders that version 1.4.2 has saved, and deletes the old data. */
function adoptOldOrders() {
  const oldOrders = KxSharedPrefsUtil.getJson<Record<string, OldOrder>>(oldOrdersKey())
  if (!oldOrders) return
  for (const { sent, told, isAnswered, about } of Object.values(oldOrders)) {
    if (told || isAnswered) continue
    const sentAt = serverTimeOf(sent)
    if (about?.withdrawal) keepLast(WITHDRAWAL, openPayout(about.withdrawal, sentAt))
    if (about?.tip) keepLast(TIP, openPayout(about.tip, sentAt))
    if (about?.rain) keepLast(RAIN, openPayout(about.rain, sentAt))
  }
  const { id } = session.user
  for (const key of [oldOrdersKey(), sealed(`orders_taken_${id}`), sealed(`orders_bonuses_${id}`)])
    void KxSharedPrefsUtil.remove(key)
}
