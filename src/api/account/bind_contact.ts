import { locator } from '@/kernel/locator'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { type PhoneOfArea, UserRepository } from './user_repository'

/** Makes the address or number that the code was sent to the player's own; throws when the server refuses. */
export async function bindContact(
  account: string,
  code: string,
  area: Partial<Omit<PhoneOfArea, 'mobile'>> = {},
) {
  const { mobileArea = session.user.mobileArea, areaCode = session.user.areaCode } = area
  const answer = await (account.includes('@')
    ? UserRepository.verifyEmailFromCode({ email: account, code })
    : UserRepository.verifyPhoneFromCode({ mobile: account, mobileArea, areaCode, code }))
  if (answer.code !== 0) throw NotSuccessException.fromRespData(answer)
  UserRepository.fetchAccountInfo.drop()
  void locator.find('UserService').fetchAccountInfo()
}
