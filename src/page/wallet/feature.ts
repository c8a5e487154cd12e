import type { NoData } from '@/kernel/event_bus'
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { addRoutes } from '@/kernel/navigator'
import { calmly } from '@/kernel/requests'
import { onPush } from '@/network/pushes'
import { AuthMiddleware } from '@/session/guards'
import { WalletController } from './wallet_controller'

declare module '@/kernel/event_bus' {
  interface Events {
    /** Look at the first deposit, or at the balances, anew. */
    'refresh-game': NoData
    'refresh-money': NoData
    coinMoneyRefresh: NoData
  }
}

declare module '@/kernel/navigator' {
  interface Routes {
    /** The first tab by its place: "0" deposit, "1" withdrawal. */
    '/wallet': { index?: string }
  }
}

addRoutes({ '/wallet': { view: soon(() => import('./wallet_page.vue')), guards: [AuthMiddleware] } })
locator.lazyPut('WalletController', () => new WalletController())

async function loadBalances() {
  const { WalletRepository } = await import('@/api/wallet/wallet_repository')
  // What is on its way may be from before the change.
  WalletRepository.getWalletInfo.drop()
  await locator.find('WalletController').getWalletInfo()
}
const reloadWallet = calmly(() => {
  loadBalances().catch(reportError)
  locator.find('WalletController').getPlayerFirstChargeTask().catch(reportError)
})
function balanceChanged() {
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
