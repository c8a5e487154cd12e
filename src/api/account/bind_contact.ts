import { locator } from '@/kernel/locator'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { normalizePhone } from './normalize_phone'
import { type PhoneOfArea, UserRepository } from './user_repository'

/**
 * Binds an e-mail address or phone number to the player's account, with the code that was sent to it. Throws if the
 * server refuses.
 */
export async function bindContact(
  account: string,
  code: string,
  area: Partial<Omit<PhoneOfArea, 'mobile'>> = {},
) {
  const { mobileArea = session.user.mobileArea, areaCode = session.user.areaCode } = area
  try {
    const answer = await (account.includes('@')
      ? UserRepository.verifyEmailFromCode({ email: account, code })
      : UserRepository.verifyPhoneFromCode({ mobile: account, mobileArea, areaCode, code }))
    if (answer.code !== 0) throw NotSuccessException.fromRespData(answer)
    void fetchAccount()
  } catch (error) {
    // If the response of this or an earlier try was lost, the contact may be bound already.
    if (!(await isBound(account, mobileArea))) throw error
  }
}

function fetchAccount() {
  UserRepository.fetchAccountInfo.drop()
  return locator.find('UserService').fetchAccountInfo()
}

async function isBound(account: string, mobileArea: string) {
  if (!(await fetchAccount())) return false
  const { email, verifyEmail, mobile, verifyMobile } = session.user
  if (account.includes('@')) return verifyEmail > 0 && email.toLowerCase() === account.toLowerCase()
  return verifyMobile > 0 && mobile === (await normalizePhone({ mobile: account, mobileArea })).mobile
}
