import { locator } from '@/kernel/locator'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { asDialled } from './as_dialled'
import { type PhoneOfArea, UserRepository } from './user_repository'

/** Makes the address or number that the code was sent to the player's own; throws when the server refuses. */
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
    // The answer may have got lost, now or at the first try, after the server had acted.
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
  return verifyMobile > 0 && mobile === (await asDialled({ mobile: account, mobileArea })).mobile
}
