import { isValidPhoneNumber } from 'libphonenumber-js'
import { InputValidator } from '../parsing/input_validator'

/** Whether a number can be reached under this dialling code. */
export function isPhoneNumber(mobileArea: string, mobile: string) {
  const number = `+${mobileArea}${mobile}`
  return InputValidator.loginPhoneRegex.test(number) && isValidPhoneNumber(number)
}
