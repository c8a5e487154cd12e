import type { VipUserInfoBean } from '@/api/vip/vip_beans'

/** Which of phone number, identity and e-mail address the player has verified, with icons and the pages for them. */
export function verificationsOf({
  accountType,
  registerType,
  verifyMobile,
  verifyEmail,
  kycAuditStatus,
}: VipUserInfoBean) {
  const contact = (kind: 'phone' | 'email', own: string, isVerified: boolean) => {
    const isShown = ['email', 'mobile'].includes(accountType ?? '')
      ? accountType === own
      : !registerType || isVerified
    const picture = `${kind}_verify${isVerified ? '' : '_not'}`
    const name = kind === 'phone' ? ('auth_mobile' as const) : ('auth_email' as const)
    return isShown ? [{ name, picture, route: '/accountverify' as const }] : []
  }
  return [
    ...contact('phone', 'mobile', Math.trunc(verifyMobile ?? 0) >= 1),
    { name: 'common_kyc' as const, picture: `kyc_${kycAuditStatus ?? 0}`, route: '/new_kyc' as const },
    ...contact('email', 'email', Math.trunc(verifyEmail ?? 0) >= 1),
  ]
}
