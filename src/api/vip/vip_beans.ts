import { id, list, number, of, record, text } from '@/kernel/record'

/** The account data that the VIP pages need. Experience points are decimal texts. */
export class VipUserInfoBean extends record({
  playerId: number,
  registerType: text,
  accountType: text,
  verifyEmail: number,
  email: text,
  verifyMobile: number,
  mobile: text,
  mobileArea: text,
  areaCode: text,
  areaCurrency: text,
  inviteCode: text,
  kycLevel: number,
  channel: number,
  kycAuditStatus: number,
  /** 0: the player has no VIP reward to claim. */
  vipWealStatus: number,
  vipLevel: number,
  respCode: text,
  headImg: text,
  firstSaveFlag: text,
  experience: text,
  currentLevelValue: text,
  nextLevelValue: text,
}) {}

/** Experience points that the player has been granted and can redeem with `wealCode`. */
export class VipProgressExperienceRewardVOList extends record({
  redeemExperience: text,
  vipLevel: number,
  playerId: number,
  weal: number,
  wealCode: text,
  redeemTime: number,
}) {}

/** The experience that a deposit earns. */
export class VipRewardLevelRechargeVOList extends record({
  createBy: text,
  createTime: text,
  experience: text,
  id,
  rechargeAmountBase: text,
  vipRewardId: id,
  vipRewardLevelId: id,
  updateBy: text,
  updateTime: text,
}) {}

export class VipProgressLevelDetailVOList extends record({
  currLevel: number,
  dayCashTimes: number,
  /** The most experience points that one deposit can earn. */
  experienceMaxAble: text,
  monthCashLimit: text,
  /** The experience points at which the level begins. */
  needWaterValue: text,
  vipRewardLevelRechargeVOList: list(of(VipRewardLevelRechargeVOList)),
  vipProgressExperienceRewardVOList: list(of(VipProgressExperienceRewardVOList)),
}) {}

export class VipExperienceBean extends record({
  currLevel: number,
  /** 1: each level allows withdrawals without a fee, up to its `monthCashLimit`. */
  cashFreeType: number,
  experience: text,
  /** The address of the chat channel for VIP players. */
  tgChannel: text,
  baseCurrency: text,
  /** One entry per level, starting with level 0. */
  vipProgressLevelDetailVOList: list(of(VipProgressLevelDetailVOList)),
}) {}
