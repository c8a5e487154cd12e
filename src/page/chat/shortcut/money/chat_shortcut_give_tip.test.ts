/*
 * Checks when the tip form keeps a typed amount as its currency changes. The form reads its
 * wallets from a small wallet controller, whose list the test replaces to make the picked wallet
 * disappear.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { TipConfigEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { WalletState } from '@/page/wallet/wallet_state'
import { ChatShortcutGiveTip } from './chat_shortcut_give_tip'

class Wallet extends Controller {
  state = new WalletState()
  getWalletInfo = async () => {}
}
afterEach(() => locator.clear())

test('an amount stays when the player picks another wallet, not when his own disappears', async () => {
  vi.spyOn(WalletRepository, 'tipMaxMin').mockResolvedValue(new TipConfigEntity())
  const { state } = locator.put('WalletController', () => new Wallet() as never)
  const [pesos, dollars, coins] = ['PHP', 'USD', 'USDT'].map((currency) => new WalletInfoBean({ currency }))
  Object.assign(state, { selectedCurrency: 'php', walletList: [pesos, dollars, coins] })
  const form = locator.put('ChatShortcutMoneyTipController', () => new ChatShortcutGiveTip(1, 'bob'))
  const shown = async () => {
    // The amount is cleared in a watcher, which runs only after the change.
    await nextTick()
    return [form.currency, form.moneyField.text]
  }
  await shown()
  form.moneyField.text = '20'
  // This sets the picked currency to USDT before the watcher compares, so the two match and "20"
  // stays.
  form.updateWallets(coins!)
  expect(await shown()).toEqual(['USDT', '20'])
  // USDT is gone, so the form falls back to the first wallet. PHP differs from the picked USDT,
  // which clears the amount.
  state.walletList = [pesos!, dollars!]
  expect(await shown()).toEqual(['PHP', ''])
})
