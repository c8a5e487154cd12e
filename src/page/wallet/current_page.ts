import { CurrencyKind } from './rates/page_currency'

/** The pages of the wallet. */
export enum CurrentPageEnum {
  deposit_fiat = 'deposit_fiat',
  deposit_crypto = 'deposit_crypto',
  withdraw_fiat = 'withdraw_fiat',
  withdraw_crypto = 'withdraw_crypto',
  give_tip = 'give_tip',
  record = 'record',
}
const { deposit_fiat, deposit_crypto, withdraw_fiat, withdraw_crypto } = CurrentPageEnum

/** For each kind of currency, the pages that allow only this kind. */
export const PAGES_OF = {
  [CurrencyKind.fiat]: [deposit_fiat, withdraw_fiat] as CurrentPageEnum[],
  [CurrencyKind.crypto]: [deposit_crypto, withdraw_crypto] as CurrentPageEnum[],
}
export const kindOf = (page: CurrentPageEnum) =>
  [CurrencyKind.fiat, CurrencyKind.crypto].find((kind) => PAGES_OF[kind].includes(page))

/** The states of a submit button: enabled, loading, disabled. */
export enum ButtonType {
  defaultType,
  loadingType,
  noEnableType,
}
