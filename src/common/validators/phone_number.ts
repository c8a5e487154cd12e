import { isValidPhoneNumber, parsePhoneNumberFromString } from 'libphonenumber-js'
import { InputValidator } from '../parsing/input_validator'

/** Whether a phone number is valid with this country code. The number may already begin with the code. */
export function isPhoneNumber(mobileArea: string, mobile: string) {
  const code = `+${mobileArea}`
  const number = mobile.startsWith(code) ? mobile : code + mobile
  return InputValidator.loginPhoneRegex.test(number) && isValidPhoneNumber(number)
}

/** Returns the country code of a phone number that begins with one. */
export const callingCodeOf = (number: string) => parsePhoneNumberFromString(number)?.countryCallingCode

/** Removes the country code, and the leading zero that is only dialled within the country. */
export function nationalNumber(mobileArea: string, mobile: string) {
  const number = parsePhoneNumberFromString(mobile, { defaultCallingCode: mobileArea.replace('+', '') })
  return number?.isValid() ? number.nationalNumber : mobile
}
