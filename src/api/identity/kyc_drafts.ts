/*
 * Describes the stored form of two identity-form drafts. Each field pairs a reader with a fallback
 * value, and the shared personal fields are spread into both records. `WalletKycDataCache` passes
 * its JSON through the wallet record in both directions, so a field's name here is also its name
 * in storage.
 */
import { integer, or, record, text, truth } from '@/kernel/record'

const textOrEmpty = or(text, '')
/**
 * The same text that `handleLoadingDescr` gives for an upload without progress. Only the wallet
 * draft uses it; the account draft falls back to an empty text.
 */
const percent = or(text, '0.00%')
/**
 * -1 keeps a missing audit status distinct from a status of 0.
 */
const status = or(integer, -1)

/**
 * Spread into both drafts, so a change here alters what both forms store. The wallet draft keeps
 * the residential address in `address`, while the account draft also has a separate
 * `residentialAddress`.
 */
const person = {
  firstName: textOrEmpty,
  lastName: textOrEmpty,
  day: textOrEmpty,
  month: textOrEmpty,
  year: textOrEmpty,
  country: textOrEmpty,
  city: textOrEmpty,
  countryImg: textOrEmpty,
  address: textOrEmpty,
  phone: textOrEmpty,
  areacode: textOrEmpty,
  areaLetter: textOrEmpty,
}

/** The stored draft of the account's identity form, one per player. */
export class AccountKycDraft extends record({
  ...person,
  email: textOrEmpty,
  idtypeCode: or(integer, 0),
  idNumber: textOrEmpty,
  startTime: textOrEmpty,
  endTime: textOrEmpty,
  postalCode: textOrEmpty,
  frontUrl: textOrEmpty,
  frontPercent: textOrEmpty,
  frontDescr: textOrEmpty,
  backUrl: textOrEmpty,
  backPercent: textOrEmpty,
  backDescr: textOrEmpty,
  residentialAddress: textOrEmpty,
}) {}

/**
 * The stored draft of the wallet's older identity form, one per user name. It includes the form's error texts and
 * states.
 */
export class WalletKycDraft extends record({
  ...person,
  isPhoneBind: or(truth, false),
  email: textOrEmpty,
  isEmailBind: or(truth, false),
  idtypeCode: or(integer, 1),
  level2idTypeEnabled: or(truth, false),
  idNumber: textOrEmpty,
  startTime: textOrEmpty,
  endTime: textOrEmpty,
  firstNameError: textOrEmpty,
  lastNameError: textOrEmpty,
  dayError: textOrEmpty,
  monthError: textOrEmpty,
  yearError: textOrEmpty,
  cityError: textOrEmpty,
  postalCode: textOrEmpty,
  postalCodeError: textOrEmpty,
  addressError: textOrEmpty,
  phoneError: textOrEmpty,
  emailError: textOrEmpty,
  idNumberError: textOrEmpty,
  startTimeError: textOrEmpty,
  frontError: textOrEmpty,
  backError: textOrEmpty,
  frontUrl: textOrEmpty,
  frontPercent: percent,
  backUrl: textOrEmpty,
  backPercent: percent,
  endTimeError: textOrEmpty,
  level1AuditStatus: status,
  level2AuditStatus: status,
}) {}
