import { session } from '@/session/session'

/**
 * Whether the player has, or may add, an e-mail address and a phone number. Adding depends on the rules of his area.
 */
export function bindableContacts() {
  const { accountType, areaCode, verifyEmail, verifyMobile } = session.user
  const rules = session.site.userAccountBindConfigMap?.[areaCode] as { status?: number } | undefined
  const allowed = rules?.status ?? 0
  return {
    email:
      verifyEmail > 0 ||
      ['email', 'google'].includes(accountType) ||
      (accountType !== 'mobile' && !verifyMobile && [1, 2].includes(allowed)),
    phone:
      verifyMobile > 0 ||
      accountType === 'mobile' ||
      (!['email', 'google'].includes(accountType) && !verifyEmail && [1, 3].includes(allowed)),
  }
}
