import { UserRepository } from '@/api/account/user_repository'
import { withoutBlanks } from '@/common/inputs/form_filters'
import { InputValidator } from '@/common/parsing/input_validator'
import { plainText } from '@/common/parsing/plain_text'
import { isEmailAddress } from '@/common/validators/email_address'
import { isPhoneNumber } from '@/common/validators/phone_number'
import type { Filter } from '@/kernel/text_field'
import type { TextKey } from '@/translation/message'
import type { Rules } from './checked_field'

export { withoutBlanks }

/** Keeps digits and "+" only: copied phone numbers contain blanks, hyphens and brackets. */
export const phoneDigits: Filter = (next) => plainText(next).replace(/[^\d+]/g, '')

const checkFree = async <T extends TextKey>(
  about: Parameters<typeof UserRepository.userAccountExist>[0],
  taken: T,
) => ((await UserRepository.userAccountExist(about)) ? taken : null)

function emailProblem(email: string) {
  if (email.startsWith('.')) return 'auth_account_error2'
  if (email.startsWith('@')) return 'auth_account_error1'
  return isEmailAddress(email) ? null : 'auth_multiple_emailError1_2'
}

/** `own` returns the player's current e-mail address. It is valid, although it is registered already. */
export const emailRules = (own = () => ''): Rules => ({
  typing: emailProblem,
  done: (email) =>
    emailProblem(email) ??
    (email.toLowerCase() === own().toLowerCase() ? null : checkFree({ email }, 'auth_email_exists')),
})

/**
 * `own` returns the player's current phone number with its dialling code, but without "+". It is valid, although it
 * is registered already.
 */
export const phoneRules = (mobileArea: () => string, own = () => ''): Rules => ({
  done(mobile) {
    const area = mobileArea()
    if (!isPhoneNumber(area, mobile)) return 'auth_phone_error'
    return area + mobile === own() ? null : checkFree({ mobile, mobileArea: area }, 'auth_phone_exists')
  },
})

function nameProblem(name: string) {
  if (InputValidator.specialCharRegex.test(name)) return 'auth_user_name_error'
  if (name.length < 3) return 'auth_user_name_error1'
  return name.length > 14 ? 'auth_user_name_error2' : null
}

/** The rules for login ids and user names. `taken` is the error message for a name that is in use. */
export const nameRules = (taken: 'auth_account_exist' | 'auth_user_name_exist'): Rules => ({
  typing: nameProblem,
  done: (username) =>
    nameProblem(username) ??
    (InputValidator.pureNumberRegex.test(username)
      ? 'auth_user_name_error3'
      : checkFree({ username }, taken)),
})

/** The requirements for a password. The page ticks them off while the player types. */
export const passwordRequirements = [
  { text: 'auth_password_character', isMet: (password: string) => /[a-z]/i.test(password) },
  { text: 'auth_password_number', isMet: (password: string) => /\d/.test(password) },
  { text: 'auth_password_min', isMet: (password: string) => password.length >= 6 },
] as const
const [letter, number, length] = passwordRequirements

// Refuses blanks, because the login page doesn't accept them in passwords.
const blankProblem = (password: string) => (/\s/.test(password) ? 'auth_password_error1' : null)
const unmet = (password: string, ...requirements: (typeof passwordRequirements)[number][]) =>
  requirements.find(({ isMet }) => !isMet(password))?.text ?? null

/** A missing digit shows an error while the player types, but he can submit the password all the same. */
export const passwordRules: Rules = {
  typing: (password) => unmet(password, letter, number) ?? blankProblem(password) ?? unmet(password, length),
  done: (password) => blankProblem(password) ?? unmet(password, length, letter),
}
