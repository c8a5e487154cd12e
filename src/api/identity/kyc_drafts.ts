import { integer, or, record, text, truth } from '@/kernel/record'

const written = or(text, '')
const percent = or(text, '0.00%')
const status = or(integer, -1)

const person = {
  firstName: written,
  lastName: written,
  day: written,
  month: written,
  year: written,
  country: written,
  city: written,
  countryImg: written,
  address: written,
  phone: written,
  areacode: written,
  areaLetter: written,
}

/** The draft of the older two-level form, kept per player. */
export class AccountKycDraft extends record({
  ...person,
  email: written,
  idtypeCode: or(integer, 0),
  idNumber: written,
  startTime: written,
  endTime: written,
  postalCode: written,
  frontUrl: written,
  frontPercent: written,
  frontDescr: written,
  backUrl: written,
  backPercent: written,
  backDescr: written,
  residentialAddress: written,
}) {}

/** The wallet's older level-1 form, which is kept as it stands, per user name. */
export class WalletKycDraft extends record({
  ...person,
  isPhoneBind: or(truth, false),
  email: written,
  isEmailBind: or(truth, false),
  idtypeCode: or(integer, 1),
  level2idTypeEnabled: or(truth, false),
  idNumber: written,
  startTime: written,
  endTime: written,
  firstNameError: written,
  lastNameError: written,
  dayError: written,
  monthError: written,
  yearError: written,
  cityError: written,
  postalCode: written,
  postalCodeError: written,
  addressError: written,
  phoneError: written,
  emailError: written,
  idNumberError: written,
  startTimeError: written,
  frontError: written,
  backError: written,
  frontUrl: written,
  frontPercent: percent,
  backUrl: written,
  backPercent: percent,
  endTimeError: written,
  level1AuditStatus: status,
  level2AuditStatus: status,
}) {}
