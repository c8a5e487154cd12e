/*
 * Runs the dialog against a reactive wallet state and hand-set rates, and follows one player
 * through a series of edits. The steps build on each other: the field typed in last keeps its
 * amount while the other is recalculated, and the maximum limits what can be given.
 */
import { reactive } from 'vue'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { CashExchangeLIst, SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { Rates } from '../../rates/rates'
import ExchangeDialog from './exchange_dialog.vue'

const exchangeTarget = new CashExchangeLIst({ exchangeCurrency: 'USDT', type: 1, fee: '0', feeRatio: '0' })
const cashConfigList = [new SubFiatTypeBean({ cashExchangeLIst: [exchangeTarget] })]
const rates = new Rates()
// Replaced by a no-op, so that the rates set by `tell` stay in force.
rates.getCurrencyRatioList = async () => {}
const tell = (pesos: string) => {
  const values = { PHP: pesos, USDT: '1' }
  rates.state.currencyRatioList = Object.entries(values).map(
    ([currency, value]) => new CurrencyRatioBean({ currency, value }),
  )
}
/**
 * Must be reactive, because the test changes `maximumValue` while the dialog is open.
 */
const shown = reactive({ currency: 'PHP', maximumValue: '3000', cashConfigList, exchangeTarget })
class Pages extends Controller {
  withdrawal = { shown }
  wallet = { rates, state: { walletOf: () => undefined } }
}

test('when a rate or the balance changes, the amount that the player has typed stays', async () => {
  locator.put('WalletPages', () => new Pages() as never)
  tell('0.02')
  await render(ExchangeDialog)
  const [given, gotten] = [page.getByLabelText('Amount PHP'), page.getByLabelText('Amount USDT')]
  const next = page.getByRole('button', { name: 'Next' })
  await expect.element(gotten).toHaveValue('60')
  shown.maximumValue = '2000'
  await expect.element(given).toHaveValue('2000')

  await gotten.fill('10')
  ;(document.activeElement as HTMLElement).blur()
  await expect.element(given).toHaveValue('500')
  // A peso is now worth half as much, so the typed 10 USDT cost 1000 pesos instead of 500.
  tell('0.01')
  await expect.element(given).toHaveValue('1000')
  await expect.element(gotten).toHaveValue('10')

  // 25 USDT would cost 2500 pesos, above the maximum of 2000. Only leaving the field lowers the
  // amounts to 2000 and 20.
  await gotten.fill('25')
  await expect.element(next).toBeDisabled()
  ;(document.activeElement as HTMLElement).blur()
  await expect.element(given).toHaveValue('2000')
  await expect.element(gotten).toHaveValue('20')
  await expect.element(next).toBeEnabled()

  await given.fill('1500')
  ;(document.activeElement as HTMLElement).blur()
  // A falling maximum doesn't touch the typed 1500 but disables the button; the next input above
  // the maximum is cut to 1200.
  shown.maximumValue = '1200'
  await expect.element(next).toBeDisabled()
  await expect.element(given).toHaveValue('1500')
  await given.fill('1300')
  await expect.element(given).toHaveValue('1200')
  await expect.element(next).toBeEnabled()
})
