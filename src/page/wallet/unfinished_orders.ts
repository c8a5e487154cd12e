/*
 * Tells the player how orders ended whose result was still unknown when the app closed.
 * `followOrders` takes each untold order from `Doubts`, and `traitsOf` gives it a name, a way to
 * look up its records and a text. `follow` gets these and calls `done` with the record found, if
 * there is one. `done` shows the toast and renews the balances, so `WalletController` must be
 * registered by then.
 */
import type { Rain } from '@/api/chat/chat_message_repository'
import type { RechargeOrder } from '@/api/wallet/deposit_bean'
import type { Tip } from '@/api/wallet/wallet_repository'
import type { ExchangeOrder } from '@/api/wallet/withdraw_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { Doubts } from '@/network/doubts'
import { follow, named, type Trace } from '@/network/orders'
import { recordsLike as depositsLike } from './deposit/booked'
import { titleOf } from './order_title'
import { type Gift, SENT, tipOf, tracesOf } from './tip/give'
import { rainOf } from './tip/rain'
import { nameOf, recordsLike as withdrawalsLike } from './withdrawal/booked'

/** An order that moves money, as the device keeps it until the player has been told how it ended. */
export interface Unfinished {
  deposit?: RechargeOrder
  withdrawal?: ExchangeOrder
  tip?: Tip
  rain?: Rain
}

/** How its end is found, and told. */
function traitsOf({ deposit, withdrawal, tip, rain }: Unfinished) {
  const ofGift = (gift: Gift) => ({ name: gift.title, look: () => tracesOf(gift), text: SENT })
  // The first field set decides, in the order tip, rain, deposit, withdrawal. Without any of them
  // the result is undefined, and `followOrders` skips the order.
  if (tip) return ofGift(tipOf(tip))
  if (rain) return ofGift(rainOf(rain))
  if (deposit)
    return {
      name: () => titleOf('common_deposit', deposit.amount ?? 0, deposit.currency ?? ''),
      look: () => depositsLike(deposit),
      text: 'wallet_des_record_tip' as const,
    }
  return (
    withdrawal && {
      name: () => nameOf(withdrawal),
      look: () => withdrawalsLike(withdrawal),
      text: 'wallet_sunbitted' as const,
    }
  )
}

/** The player hears of the orders that the app was closed over, as soon as there is a line. */
export function followOrders() {
  const doubts = new Doubts()
  for (const [wish, doubt] of doubts.untold) {
    const traits = doubt.about && traitsOf(doubt.about)
    if (!traits) continue
    // Fills in a null `result`, as only the toast is needed here. A trace that has its own
    // `result` keeps it, because it is spread last.
    const look = async (): Promise<Trace<unknown>[]> =>
      (await traits.look()).map((trace) => ({ result: null, ...trace }))
    follow({
      wish,
      name: traits.name,
      repeats: 'booksAgain',
      look,
      done(_, _when, trace) {
        // Prefers the name from the record, which can differ from the order: a rain's record may
        // show less than was sent.
        KxToastWidget.showPrompt(named(() => trace?.name ?? traits.name(), traits.text))
        // The cast holds, because orders without `about` were skipped above.
        const { deposit } = doubt.about as Unfinished
        // A missing trace or an unset `fits` passes too; only an explicit false stops the report.
        // The check for `WalletPages` must come first, since the controller's `deposit` getter
        // looks it up.
        if (deposit?.utr && trace?.fits !== false && locator.isRegistered('WalletPages'))
          locator.find('WalletController').deposit.transfers.reported(deposit)
        locator.find('WalletController').renewBalances().catch(reportError)
      },
    })
  }
}
