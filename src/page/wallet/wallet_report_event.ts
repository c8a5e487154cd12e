/*
 * Reports taps in the wallet to `ReportEvent`, with the page and, for a deposit, the chosen
 * details as the argument.
 */
import { ReportEvent } from '@/api/report/report_event'

/**
 * Fixes the event name first. `void` drops the promise, so callers don't wait.
 */
const report = (event: string) => (page: string) => void ReportEvent.submit(event, { arg: { page } })

/** Reports the use of the wallet, for the operator's statistics. */
export class WalletReportEvent {
  static walletTabClick = report('wallet_tab_click')
  static depositFiatClick = report('deposit_fiat_click')
  static depositCryptoClick = report('deposit_crypto_click')
  static chooseCurrencyPaymentChannelNumberSubmitClick = (currency: string, method: string, amount: string) =>
    void ReportEvent.submit('choose_currency_payment_channel_number_submit_click', {
      arg: { page: 'deposit', currency_type: currency, payment_method: method, amount },
    })
}
