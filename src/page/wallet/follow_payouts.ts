import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { followPayout } from './payout'
import { TIP } from './tip/give'
import { RAIN } from './tip/rain'
import { WITHDRAWAL } from './withdrawal/withdrawal_record'

/**
 * Tells the player the results of orders that were unknown when the app was closed. Each order is a withdrawal, a tip
 * or a "money rain" (a gift to many players of a chat room).
 */
export function followPayouts() {
  const renewBalances = () => locator.find('WalletController').renewBalances().catch(reportError)
  followPayout(WITHDRAWAL, renewBalances)
  followPayout(TIP, renewBalances)
  followPayout(RAIN, renewBalances)
}
