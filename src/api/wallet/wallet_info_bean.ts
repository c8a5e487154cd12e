import { integer, list, of, record, text, truth } from '@/kernel/record'

/** A blockchain on which a crypto currency can be transferred. */
export class CurrencyChainNames extends record({
  fullName: text,
  mainnet: truth,
  name: text,
  network: text,
}) {}

/** One currency account of the player. Amounts are decimal texts. */
export class WalletInfoBean extends record({
  currency: text,
  safeWallet: text,
  /** 1 crypto, 2 fiat. */
  type: integer,
  /** The available amount. */
  wallet: text,
  lockWallet: text,
  currencyChainNames: list(of(CurrencyChainNames)),
}) {
  /** The available amount in the site's base currency; `null` until it has been converted. */
  baseWallet: number | null = null
}

/** The account data that the wallet needs. */
export class AcccountInfo extends record({
  accountType: text,
  areaCode: text,
  areaCurrency: text,
  channel: integer,
  currentLevelValue: text,
  email: text,
  experience: text,
  headImg: text,
  inviteCode: text,
  kycLevel: integer,
  mobileArea: text,
  nextLevelValue: text,
  playerId: integer,
  registerType: text,
  username: text,
  /** Above 0: the e-mail address is verified. `verifyMobile` is above 0 if the phone number is verified. */
  verifyEmail: integer,
  verifyMobile: integer,
  vipLevel: integer,
  mobile: text,
}) {}

/** The value of one unit of `currency`. All values are in the same unit, so two of them give an exchange rate. */
export class CurrencyRatioBean extends record({ currency: text, currencyRealname: text, value: text }) {}
