import { id, integer, list, number, of, or, record, text, truth } from '@/kernel/record'

export class NetworksList extends record({ fullName: text, name: text }) {}

/** A currency that a withdrawal can be paid out in. */
export class CashExchangeLIst extends record({
  currency: text,
  exchangeCurrency: text,
  exchangeAmount: text,
  fee: text,
  feeRatio: text,
  status: integer,
  tid: integer,
  /** 1 crypto, 2 fiat. */
  type: integer,
}) {}

/** A withdrawal method of a fiat currency, or the settings for withdrawals of a crypto currency. */
export class SubFiatTypeBean extends record({
  cashExchangeLIst: list(of(CashExchangeLIst)),
  convertRatio: text,
  dayLimitMoney: text,
  fee: text,
  feeRatio: text,
  channelIds: text,
  channelTypes: text,
  createBy: text,
  createTime: text,
  id,
  img: text,
  /** The short names of the crypto networks, separated by commas. */
  networks: text,
  remainBalance: text,
  singleLimitMoneyMax: text,
  singleLimitMoneyMin: text,
  status: integer,
  tid: integer,
  /** The method's code: "BANK", "GCash", "PIX", ... */
  type: text,
  updateBy: text,
  updateTime: text,
  currency: text,
  networksList: list(of(NetworksList)),
}) {}

/** The withdrawal fee at a VIP level. */
export class CashfeeList extends record({ cashFee: text, cashFeeRatio: text, currency: text }) {}

export class RechargeList extends record({
  createBy: text,
  createTime: text,
  experience: text,
  id,
  rechargeAmountBase: text,
  updateBy: text,
  updateTime: text,
  vipRewardId: id,
  vipRewardLevelId: id,
}) {}

export class LevelList extends record({
  birthdayReward: text,
  birthdayRewardVerifyLevel: integer,
  /** How many withdrawals per day are free of charge. */
  dayCashTimes: integer,
  dayRechargeRewardVerifyLevel: integer,
  id,
  level: integer,
  levelBaseReward: text,
  levelName: text,
  levelRewardVerifyLevel: integer,
  /** The amount that can be withdrawn per month without a fee, in the site's currency. */
  monthCashLimit: text,
  monthRewardVerifyLevel: integer,
  needWaterValue: text,
  rebateRewardVerifyLevel: integer,
  upgradationType: integer,
  upperLevelLossReward: text,
  upperLevelLossVerifyLevel: integer,
  weekRewardVerifyLevel: integer,
  rechargeList: list(of(RechargeList)),
  cashFeeList: list(of(CashfeeList)),
}) {}

export class ConfigVipRewardVO extends record({
  channelIds: text,
  id,
  tid: integer,
  status: integer,
  vipLevelType: integer,
  /** 1: withdrawals are free up to an amount per month. Otherwise a number of withdrawals per day is free. */
  cashFreeType: integer,
  baseCurrency: text,
  v2LevelSendType: integer,
  sendAccountType: integer,
  weekRewardSettle: text,
  weekRewardSettleTime: text,
  monthRewardSettle: text,
  monthRewardSettleTime: text,
  tgChannel: text,
  levelList: list(of(LevelList)),
}) {}

/** Fees and limits of the player's withdrawals in one currency. */
export class WalletConfigFee extends record({
  configVipRewardVO: of(ConfigVipRewardVO),
  alreadyWithdrawAmount: text,
  alreadyWithdrawCount: integer,
  /** The network's fee for a crypto withdrawal. */
  virtualFee: text,
  /** The amount that the player must still bet before he can withdraw. */
  exchangeNeedWater: text,
  /** The amount that must stay in the wallet. */
  remainBalance: text,
  remainingWithdrawalsNumber: integer,
  /** How many withdrawals a day are allowed. `datWithdrawCount` is how many were made today. */
  dayCashCount: integer,
  datWithdrawCount: integer,
}) {}

/** When the maintenance of fiat and crypto withdrawals ends, as timestamps; `null` if there is none. */
export class WalletAdjustBean extends record({ fiatEndTime: integer, cryptoEndTime: integer }) {}

/**
 * An account to which the player has withdrawn money before. The request for his next withdrawal must contain this
 * record.
 */
export class ExchangeVOList extends record({
  currency: text,
  playerId: integer,
  type: text,
  typeName: text,
  account: text,
  id,
  tid: integer,
  name: text,
  ifscCode: text,
  accountNo: text,
  accountType: text,
  bankBranch: text,
  originBank: text,
  method: text,
  network: text,
}) {}

export class ListPlayerExchange extends record({
  currency: text,
  exchangeVOList: list(of(ExchangeVOList)),
  withdrawalVerify: truth,
}) {}

export class WithdrawBankBean extends record({ bankTitle: text, id, name: text }) {}

/** Which verification a withdrawal needs. */
export class CheckExchangeBefore extends record({
  bindEmail: truth,
  bindPhone: truth,
  emailCode: truth,
  phoneCode: truth,
  /** Whether a one-time code is needed if the player changes the account that he used before. */
  withdrawalVerify: truth,
}) {}

/**
 * The request for a withdrawal. Fields are sent in this order: the first four always, the others only if they are
 * set.
 */
export class ExchangeOrder extends record({
  payConfigId: id,
  currency: text,
  amount: number,
  withdrawAccount: text,
  ifscCode: or(text, undefined),
  network: or(text, undefined),
  withdrawName: or(text, undefined),
  originBank: or(text, undefined),
  type: or(text, undefined),
  historyAccount: or(of(ExchangeVOList), undefined),
  historywithdrawalVerify: or(truth, undefined),
  /** How the player was verified: "email", "mobile" or "". */
  source: or(text, undefined),
  code: or(text, undefined),
  /** The amount taken from the wallet if the payout is in another currency. */
  baseExchangeAmount: or(text, undefined),
  baseExchangeCurrency: or(text, undefined),
  accountType: or(text, undefined),
  method: or(text, undefined),
  accountNo: or(text, undefined),
  tag: or(text, undefined),
  bankBranch: or(text, undefined),
}) {}

/** A withdrawal that the server has accepted. */
export class WalletExchangeBean extends record({
  auditStatus: integer,
  basePoundage: text,
  baseWithdrawMoney: text,
  createTime: text,
  currency: text,
  poundage: text,
  submitTime: text,
  withdrawAccount: text,
  withdrawMoney: text,
  withdrawOrderNumber: text,
  networks: text,
  bankName: text,
  baseExchangeAmount: text,
  baseExchangeCurrency: text,
}) {}
