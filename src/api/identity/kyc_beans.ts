import { id, integer, record, text } from '@/kernel/record'
import { storedCountries } from '@/api/account/stored_countries'

/** A level of the identity check: 1 is the person and the document, 2 the pictures of it. Also the form's draft. */
export class KycLevelBean extends record({
  /** 0 under review, 1 done, 2 and 3 something has to be mended; absent when nothing was handed in. */
  auditStatus: integer,
  backProof: text,
  birthDate: text,
  city: text,
  country: text,
  createTime: text,
  email: text,
  firstName: text,
  frontProof: text,
  id,
  idNumber: text,
  idValidTimeEnd: text,
  idValidTimeStart: text,
  lastName: text,
  level: integer,
  mobile: text,
  mobileArea: text,
  operate: text,
  playerId: integer,
  postalCode: text,
  realNameSearch: text,
  registerType: text,
  /** The reviewer's. */
  remark: text,
  residentialAddress: text,
  /** The document, 1 to 8. */
  typeCode: integer,
  username: text,
}) {
  /** Its part of the page is open. */
  isExpand = false

  /** The player has something to do. */
  get isOpen() {
    return this.auditStatus !== 0 && this.auditStatus !== 1
  }

  /** Takes over what the reviewer has decided meanwhile, and nothing else. */
  follow({ auditStatus, remark, isOpen }: KycLevelBean) {
    if (this.auditStatus === auditStatus) return
    this.auditStatus = auditStatus
    this.remark = remark
    this.isExpand = isOpen
  }
}

/** What the forms need to know of the account. */
export class KycAccountBean extends record({
  accountType: text,
  areaCode: text,
  areaCurrency: text,
  channel: integer,
  currentLevelValue: text,
  email: text,
  experience: text,
  headImg: text,
  inviteCode: text,
  kycAuditStatus: integer,
  kycLevel: integer,
  mobile: text,
  mobileArea: text,
  nextLevelValue: text,
  playerId: integer,
  registerType: text,
  username: text,
  /** 1: verified; so is the phone. */
  verifyEmail: integer,
  verifyMobile: integer,
  vipLevel: integer,
  vipWealStatus: integer,
  status: integer,
}) {
  private readonly _country = storedCountries().find(({ areaCode }) => areaCode === this.areaCode)

  /** The flag; absent, like the name, when the country list does not have this country. */
  readonly countryImg = this._country?.flagUrl ?? null
  readonly localeName = this._country?.localeName ?? null
}
