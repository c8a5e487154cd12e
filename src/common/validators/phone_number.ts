import { isValidPhoneNumber, parsePhoneNumberFromString } from 'libphonenumber-js'
import { InputValidator } from '../parsing/input_validator'

/** Whether a number can be reached under this dialling code. It may have been typed before the number. */
export function isPhoneNumber(mobileArea: string, mobile: string) {
  const code = `+${mobileArea}`
  const number = mobile.startsWith(code) ? mobile : code + mobile
  return InputValidator.loginPhoneRegex.test(number) && isValidPhoneNumber(number)
}

/** Of a number that begins with one. */
export const callingCodeOf = (number: string) => parsePhoneNumberFromString(number)?.countryCallingCode

/** The number as it is dialled from abroad: without the zero that it begins with at home, or a code typed before it. */
export function nationalNumber(mobileArea: string, mobile: string) {
  const number = parsePhoneNumberFromString(mobile, { defaultCallingCode: mobileArea.replace('+', '') })
  return number?.isValid() ? number.nationalNumber : mobile
}
