import { id, integer, list, number, of, or, record, text, truth } from '@/kernel/record'
import { CurrencyChainNames } from './wallet_info_bean'

/** An amount that the player can pick, such as "5K", and the bonus for it in percent. */
export interface KxRechargeBean {
  amount: string
  giveRatio: string
}

/** A bank account for deposits without online payment. The player transfers the money to this account himself. */
export class BankAccountList extends record({
  bankCard: text,
  bankName: text,
  costRate: text,
  extContent: text,
  extName: text,
  img: text,
  phoneNumber: text,
  showRatio: integer,
  singleCost: text,
  username: text,
  limitDayMoney: text,
}) {}

export class VipLevelList extends record({ level: integer, vipLevelType: integer }) {}

export class NameListBean extends record({ language: text, name: text }) {}

/** A picture ("img") or a video that shows how to deposit. */
export class TutorialBean extends record({ url: text, name: text, type: text, fileType: text }) {}

/** A payment provider for a deposit method. */
export class ChannelListBean extends record({
  bankAccountList: list(of(BankAccountList)),
  channelIds: text,
  /** 1: `course` is the address of a tutorial, 2: a JSON list of `TutorialBean`. */
  courseType: integer,
  course: text,
  currencyList: text,
  id,
  img: text,
  isOnline: truth,
  /** 1: the player can't type an amount. He can only pick one from `rechargeList`. */
  moneyType: integer,
  playerLevelIds: text,
  rechargeGiveList: text,
  rechargeList: text,
  rechargeMax: text,
  rechargeMin: text,
  rechargeVipOpenType: text,
  rechargeVipType: text,
  rechargeVipUrl: text,
  sort: integer,
  status: integer,
  tid: integer,
  type: text,
  vipLevelList: list(of(VipLevelList)),
  alias: text,
  currency: text,
  payChannel: text,
  payType: text,
  platforms: text,
}) {
  readonly rechargeOptions = options(this.rechargeList, this.rechargeGiveList)
}

function options(amounts: string | null, ratios: string | null): KxRechargeBean[] | null {
  const giveRatios = ratios?.split(',') ?? []
  return amounts?.split(',').map((amount, i) => ({ amount, giveRatio: giveRatios[i] ?? '0' })) ?? null
}

/** A payment method for deposits in a fiat currency, or a network for deposits in a crypto currency. */
export class WalletFaitSelBean extends record({
  /** 1: the method is marked as popular. */
  hotFlag: integer,
  img: text,
  list: list(of(ChannelListBean)),
  nameList: list(of(NameListBean)),
  currencyChainNames: list(of(CurrencyChainNames)),
  rechargeMax: text,
  rechargeMaxGive: text,
  rechargeMin: text,
  sort: integer,
  /** "2": live support arranges the deposit. */
  type: text,
  network: text,
  fullName: text,
  name: text,
  /** 1: the player can't choose the payment provider. `rechargeParentHide` 1: he can't choose the deposit method. */
  rechargeSubHide: integer,
  rechargeParentHide: integer,
}) {}

/** A bank that the player may pay from. */
export class RechargeBankVOS extends record({ bankCode: text, bankName: text, id }) {}

/**
 * The details of the player's most recent deposit through a payment provider. The deposit form is filled in with
 * them.
 */
export class WalletDynamicSetBean extends record({
  bankCode: text,
  bankName: text,
  name: text,
  phone: text,
  accountNo: text,
}) {}

/** The additional fields that a payment provider needs in the deposit form. */
export class WalletDynamicStateBean extends record({
  /** The calling code before the phone number. */
  code: text,
  rechargeBankVOS: or(list(of(RechargeBankVOS)), []),
  type: text,
}) {
  /** The fields to show: "name", "phone", "bankName", "accountNo", "holderName", "bankCode". */
  readonly typeList = this.type ? this.type.split(',') : []
  lastDeposit: WalletDynamicSetBean | null = null
}

/** The request for a deposit. Fields are sent in this order, and left out if they aren't set. */
export class RechargeOrder extends record({
  payConfigId: id,
  currency: text,
  /** 1: paid online or in a crypto currency. 2: paid by bank transfer. */
  rechargeType: integer,
  network: or(text, undefined),
  amount: or(integer, undefined),
  /** The reference number of the player's bank transfer. */
  utr: or(text, undefined),
  realityName: or(text, undefined),
  bankAccount: or(text, undefined),
  bankAccountQrCode: or(text, undefined),
  bankCode: or(text, undefined),
  bankName: or(text, undefined),
  accountNo: or(text, undefined),
  name: or(text, undefined),
  mobile: or(text, undefined),
  /** The id of the bonus that the player has chosen for this deposit. */
  taskPushId: or(text, undefined),
}) {}

/** Where to pay: a crypto address, a payment page, or a bank account to transfer to. */
export class WalletRechargeBean extends record({
  payUrl: text,
  confirmNum: integer,
  expireTime: integer,
  /** Whether the player has to transfer the money himself, as there is no payment page. */
  noCashier: truth,
  remark: text,
  bankBranch: text,
  bankName: text,
  account: text,
  name: text,
  amount: text,
  minRecharge: text,
  bankCountry: text,
  bankAddress: text,
  bic: text,
  iban: text,
}) {}

/** An amount that the player must bet before he can withdraw. */
export class CoinsMosaicBean extends record({
  id,
  tid: number,
  playerId: number,
  currency: text,
  op: number,
  remainExchangeAmount: text,
  remainActivityAmount: text,
  needPlayAmount: text,
  playAmount: text,
  /** Where the amount comes from: 1 is a deposit, otherwise a bonus. `displayType` has the same values. */
  mosaicType: number,
  coinsTimeLong: number,
  status: number,
  isBetDeduction: truth,
  betDeductionAmount: text,
  waterMultiple: text,
  amount: text,
  walletType: number,
  receiveStatus: number,
  isVetDeduction: truth,
  /** "Not_Started", "Ongoing", "Done", "Expired". */
  mosaicStatus: text,
  displayType: number,
}) {}
