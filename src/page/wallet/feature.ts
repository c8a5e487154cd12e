/*
 * Connects the wallet to the rest of the app as soon as it is imported: it adds the `/wallet`
 * route behind a guard, registers the wallet's controller and handles pushes. A push about coins
 * or a finished deposit stops the first-deposit animation and reloads the balances and the bonus.
 * The other two handled pushes only check the first-deposit bonus.
 */
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { addRoutes } from '@/kernel/navigator'
import { throttled } from '@/kernel/requests'
import { onPush } from '@/network/pushes'
import { AuthMiddleware } from '@/session/guards'
import type { WantedOffer } from './deposit/deposit_for'
import { WalletController } from './wallet_controller'

declare module '@/kernel/event_bus' {
  interface Events {
    /** `refresh-game` reloads the first-deposit bonus; the next two events reload the balances. */
    'refresh-game': NoData
    'refresh-money': NoData
    coinMoneyRefresh: NoData
  }
}

declare module '@/kernel/navigator' {
  interface Routes {
    /** `index`: the tab to open, "0" for deposits or "1" for withdrawals. `offer`: a bonus to deposit for. */
    '/wallet': { index?: string; offer?: WantedOffer }
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_balance_coins: unknown
    push_recharge_success: unknown
    push_cash_success: unknown
    push_cash_return: unknown
    push_locked_amount_extraction_end: unknown
    player_offline: unknown
  }
}

addRoutes({ '/wallet': { view: soon(() => import('./wallet_page.vue')), guards: [AuthMiddleware] } })
locator.lazyPut('WalletController', () => new WalletController())

const reloadWallet = throttled(() => {
  const wallet = locator.find('WalletController')
  // Each load catches its own error, so one that fails doesn't keep the other from updating.
  wallet.renewBalances().catch(reportError)
  wallet.getPlayerFirstChargeTask().catch(reportError)
})
function balanceChanged() {
  // While the animation runs, this also empties the stored bonus task, so it comes before the
  // reload that fetches the task again. The locked games stay as they are until then.
  locator.find('WalletController').firstDeposit.stopFirstDepositAnimation()
  reloadWallet()
}
const checkFirstDeposit = () => locator.find('WalletController').checkFirstDeposit()

onPush({
  push_balance_coins: balanceChanged,
  push_recharge_success: balanceChanged,
  player_offline: checkFirstDeposit,
  push_locked_amount_extraction_end: checkFirstDeposit,
})
