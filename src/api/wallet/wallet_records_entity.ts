import { sane } from '@/common/texts/sane_text'
import { any, integer, list, of, record, text, textForm, truth } from '@/kernel/record'

/** A deposit. The `createTime` of deposits and of withdrawals is in UTC+8. */
export class DepositRecords extends record({
  createTime: text,
  currency: text,
  orderNumber: text,
  /** 1 completed, 2 in progress, 3 failed. */
  paymentStatus: integer,
  rechargeAmount: text,
  afterOrderMoney: text,
  thirdOrderNumber: text,
}) {}

export class WithdrawalRecords extends record({
  createTime: text,
  currency: text,
  /** 1 under review, 2 completed, 3 failed. */
  auditStatus: integer,
  thirdOrderNumber: text,
  withdrawMoney: textForm,
  withdrawOrderNumber: text,
  /** "2" fiat, otherwise crypto. */
  currencyType: text,
  withdrawAccount: text,
  networks: text,
  poundage: text,
  hash: text,
  withdrawType: text,
  bankName: text,
  remark: text,
  /** The amount and currency taken from the wallet, if the money was converted into `currency`. */
  baseExchangeAmount: any,
  baseExchangeCurrency: any,
}) {}

/** Money that the player gave or received: a tip to one player, or a "money rain" for several in the chat. */
export class WalletTipsEntityRecords extends record({
  amount: text,
  amountBase: text,
  coinsTimeLong: integer,
  currency: text,
  /**
   * For a tip: JSON with "sendPlayerUsername" and "receivePlayerUsername". For a received money rain: the rain's
   * order number.
   */
  expand: text,
  /** 20070 tip given, 20072 tip received, 20074 money rain given, 20076 money rain received. */
  op: integer,
  orderNo: text,
  playerId: integer,
  username: text,
  rainCount: integer,
  fromOrderNo: text,
}) {}

export class WalletDepositsEntity extends record({
  current: integer,
  pages: integer,
  records: list(of(DepositRecords)),
  size: integer,
  total: integer,
}) {}

export class WithdrawalsEntity extends record({
  current: integer,
  pages: integer,
  records: list(of(WithdrawalRecords)),
  size: integer,
  total: integer,
}) {}

export class WalletTipsEntity extends record({
  current: integer,
  pages: integer,
  records: list(of(WalletTipsEntityRecords)),
  size: integer,
  total: integer,
}) {}

/** The share that one player got of the money that another player gave away in the chat. */
export class ReceiveRecord extends record({
  amount: text,
  amountBase: text,
  coinsTimeLong: integer,
  currency: text,
  fromOrderNo: text,
  headImg: text,
  op: integer,
  orderNo: text,
  playerId: integer,
  rainCount: integer,
  username: sane(text),
}) {}

export class WalletRainDetailEntity extends record({
  amount: text,
  amountBase: text,
  coinsTimeLong: integer,
  currency: text,
  orderNo: text,
  playerId: integer,
  rainCount: integer,
  receiveRecord: list(of(ReceiveRecord)),
  username: text,
}) {}

/** How much a player can give to another player as a tip, in one currency. */
export class TipConfigList extends record({ currency: text, maxMoney: text, minMoney: text }) {}

export class TipConfigEntity extends record({
  list: list(of(TipConfigList)),
  /** The amount that the player must bet before he can give tips. */
  needWater: text,
  status: truth,
}) {}
