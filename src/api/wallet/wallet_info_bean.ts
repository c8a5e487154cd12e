import { integer, list, of, record, text, truth } from '@/kernel/record'

/** A chain of a crypto currency. */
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
  /** What is available. */
  wallet: text,
  lockWallet: text,
  currencyChainNames: list(of(CurrencyChainNames)),
}) {
  /** The available amount in the site's base currency, once someone has converted it. */
  baseWallet: number | null = null
}

/** The player's account as the wallet needs it. */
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
  /** Above 0: verified; `verifyMobile` likewise. */
  verifyEmail: integer,
  verifyMobile: integer,
  vipLevel: integer,
  mobile: text,
}) {}

/** What one unit of a currency is worth in the list's common unit. */
export class CurrencyRatioBean extends record({ currency: text, currencyRealname: text, value: text }) {}
