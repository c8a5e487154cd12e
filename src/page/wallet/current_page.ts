import { CurrencyKind } from './rates/page_currency'

/** What the wallet shows. */
export enum CurrentPageEnum {
  deposit_fiat = 'deposit_fiat',
  deposit_crypto = 'deposit_crypto',
  withdraw_fiat = 'withdraw_fiat',
  withdraw_crypto = 'withdraw_crypto',
  give_tip = 'give_tip',
  record = 'record',
}
const { deposit_fiat, deposit_crypto, withdraw_fiat, withdraw_crypto } = CurrentPageEnum

/** The pages that work in a currency of their own, by its kind. */
export const PAGES_OF = {
  [CurrencyKind.fiat]: [deposit_fiat, withdraw_fiat] as CurrentPageEnum[],
  [CurrencyKind.crypto]: [deposit_crypto, withdraw_crypto] as CurrentPageEnum[],
}
export const kindOf = (page: CurrentPageEnum) =>
  [CurrencyKind.fiat, CurrencyKind.crypto].find((kind) => PAGES_OF[kind].includes(page))

/** How a submit button looks, and whether it takes taps. */
export enum ButtonType {
  defaultType,
  loadingType,
  noEnableType,
}
