/*
 * Keeps the account's identity form in one stored entry per player. The inherited `read` and
 * `write` call `decode` and `encode`, which translate between the form's `KycLevelBean` and the
 * stored `AccountKycDraft`. A field renamed in one of them must be renamed in the other, or its
 * value is lost on reading.
 */
import { yearMonthDay } from '@/common/dates/date_texts'
import { KycLevelBean } from './kyc_beans'
import { datePartsOf, dayOf } from './kyc_dates'
import { KycDraft } from './kyc_draft'
import { AccountKycDraft } from './kyc_drafts'

const plainDate = (text: string | null) => {
  const day = dayOf(text ?? '')
  return day && yearMonthDay(day)
}

/**
 * What the player has typed into the identity form of his account, but not submitted yet. The stored copy has other
 * field names, such as `phone` for `mobile`.
 */
export class AccountKycDataCache extends KycDraft {
  /**
   * Fields of the base class are initialized first, so `player` is already set here; player 42
   * gets `kyc_42`.
   */
  protected override readonly key = `kyc_${this.player}`

  protected override decode(json: unknown) {
    const { day, month, year, phone, areacode, areaLetter, ...draft } = AccountKycDraft.fromJson(json)
    return KycLevelBean.fromJson({
      ...draft,
      birthDate: `${day}-${month}-${year}`,
      mobile: phone,
      mobileArea: areacode,
      country: areaLetter,
      typeCode: draft.idtypeCode,
      idValidTimeStart: draft.startTime,
      idValidTimeEnd: draft.endTime,
      frontProof: draft.frontUrl,
      backProof: draft.backUrl,
    })
  }

  protected override encode(draft: KycLevelBean): unknown {
    // The parts are split without a calendar check. "1990-11-05" is stored as day 05, month 11 and
    // year 1990, and `decode` returns it as "05-11-1990".
    const [day, month, year] = datePartsOf(draft.birthDate ?? '') ?? []
    return AccountKycDraft.fromJson({
      ...draft,
      ...{ day, month, year },
      country: null,
      address: draft.residentialAddress,
      phone: draft.mobile,
      areacode: draft.mobileArea,
      areaLetter: draft.country,
      idtypeCode: draft.typeCode,
      startTime: plainDate(draft.idValidTimeStart),
      endTime: plainDate(draft.idValidTimeEnd),
      frontUrl: draft.frontProof,
      backUrl: draft.backProof,
    })
  }
}
