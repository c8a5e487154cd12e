import { ExchangeOrder, ExchangeVOList } from '@/api/wallet/withdraw_bean'
import type { FormField } from '@/common/inputs/form_field'
import { exactNumber } from '@/kernel/json'
import { accountRows, destinationOf, wrongField } from './account_rows'
import { fitsNetwork } from './crypto_address'
import type { Withdrawal } from './withdrawal'

const rowsOf = ({ state: { fiat } }: Withdrawal) => accountRows(fiat.method?.type ?? '', fiat.currency)

/** Returns the first field of the form with an invalid value, if there is one. */
export function problemIn(withdrawal: Withdrawal): FormField | undefined {
  const { state, shown } = withdrawal
  const { cryptoAddressController: address, account } = state
  const wrong = shown.isCrypto
    ? !fitsNetwork(address.text, shown.network) && address
    : wrongField(rowsOf(withdrawal), account, shown.currency, withdrawal.choices)
  if (wrong) return wrong
  const { text } = shown.amountController
  return !text || shown.brokenLimit ? shown.amountController : undefined
}

/** Creates the request from the form. Returns `null` if the method, amount or receiving account is missing. */
export function orderOf(withdrawal: Withdrawal): ExchangeOrder | null {
  const { state, shown, savedAccount } = withdrawal
  const { method, currency, isCrypto, amountController } = shown
  const { transfer } = state
  const destination = isCrypto
    ? { withdrawAccount: state.cryptoAddressController.text, network: shown.network }
    : destinationOf(rowsOf(withdrawal), state.account, currency)
  if (!method || !destination || !amountController.amount) return null
  const isSepaInPounds = method.type === 'SEPA' && currency === 'GBP'
  return new ExchangeOrder({
    payConfigId: method.id ?? 0,
    currency,
    amount: exactNumber(amountController.amount),
    ...destination,
    ...(!isCrypto && {
      type: method.type ?? '',
      // For SEPA payments in pounds, the server accepts no saved account.
      historyAccount: isSepaInPounds ? undefined : (savedAccount ?? new ExchangeVOList()),
      historywithdrawalVerify: false,
    }),
    ...(transfer && {
      baseExchangeAmount: transfer.money_left,
      baseExchangeCurrency: transfer.coin_left,
    }),
  })
}
