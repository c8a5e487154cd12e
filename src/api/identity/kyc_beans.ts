import { id, integer, record, text } from '@/kernel/record'
import { storedCountries } from '@/api/account/stored_countries'

/**
 * A level of the identity check: 1 is the personal data and the document's number, 2 the pictures of the document.
 * Forms that aren't submitted yet use this record, too.
 */
export class KycLevelBean extends record({
  /** 0: under review, 1: approved, 2 and 3: the player has to correct something; `null`: nothing submitted yet. */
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
  /** The reviewer's comment for the player. */
  remark: text,
  residentialAddress: text,
  /** The document type, 1 to 8. */
  typeCode: integer,
  username: text,
}) {
  /** Whether the page shows this step of the identity check expanded. */
  isExpand = false

  /** Whether the player has to submit or correct this step of the identity check. */
  get isOpen() {
    return this.auditStatus !== 0 && this.auditStatus !== 1
  }

  /** Takes over the reviewer's decision from a reloaded record, and leaves the player's data as it is. */
  follow({ auditStatus, remark }: KycLevelBean) {
    this.auditStatus = auditStatus
    this.remark = remark
  }
}

/** The account data that the identity forms need. */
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
  /** 1: the e-mail address is verified. `verifyMobile` is 1 if the phone number is verified. */
  verifyEmail: integer,
  verifyMobile: integer,
  vipLevel: integer,
  vipWealStatus: integer,
  status: integer,
}) {
  private readonly _country = storedCountries().find(({ areaCode }) => areaCode === this.areaCode)

  /**
   * The path of the flag of the player's country. `countryImg` and `localeName` are `null` if the country list lacks
   * the country.
   */
  readonly countryImg = this._country?.flagUrl ?? null
  readonly localeName = this._country?.localeName ?? null
}
