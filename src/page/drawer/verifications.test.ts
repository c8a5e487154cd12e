/*
 * Checks which verification entries an account gets, and in which order, by the names of their
 * pictures.
 */
import { expect, test } from 'vitest'
import { VipUserInfoBean } from '@/api/vip/vip_beans'
import { verificationsOf } from './verifications'

// The Google account has a `registerType`, so only verified contacts appear: its phone number
// does, its e-mail address doesn't.
test.each([
  [{ accountType: 'email', verifyMobile: 1 }, ['kyc_0', 'email_verify_not']],
  [{ accountType: 'mobile', verifyMobile: 1, kycAuditStatus: 2 }, ['phone_verify', 'kyc_2']],
  [{ accountType: 'google', registerType: 'google', verifyMobile: 1 }, ['phone_verify', 'kyc_0']],
  [{ verifyEmail: 1 }, ['phone_verify_not', 'kyc_0', 'email_verify']],
])('the account %o shows %j', (account, pictures) => {
  expect(verificationsOf(new VipUserInfoBean(account)).map(({ picture }) => picture)).toEqual(pictures)
})
