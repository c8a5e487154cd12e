import { bindContact } from '@/api/account/bind_contact'
import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { CheckExchangeBefore, ExchangeOrder, ExchangeVOList } from '@/api/wallet/withdraw_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { AnswerCode } from '@/network/answer_code'
import { NotSuccessException } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { SliderCaptcha } from '@/page/account/account_safe_verify/slider_captcha'
import {
  type CodeContact,
  VerifyCodeDialog,
  type VerifyCodeDialogType,
} from '@/page/account/account_verify/verify_code_dialog'
import { onPlayerReset, session, watchPlayer } from '@/session/session'
import { logFailure } from '../log_failure'
import { isSameAccount } from './account_rows'

const CODE_WANTED = [AnswerCode.emailCodeWanted, AnswerCode.smsCodeWanted]
const isRefused = (error: unknown, code: number) =>
  error instanceof NotSuccessException && error.code === code
export const isWrongCode = (error: unknown) => isRefused(error, AnswerCode.wrongCode)
export const isCodeWanted = (error: unknown) => CODE_WANTED.some((code) => isRefused(error, code))

/** The one-time code for an order, and whether it was sent by e-mail or by SMS. Both are empty if none is needed. */
export interface Proof {
  source: 'email' | 'mobile' | ''
  code: string
}

/**
 * Whether an order needs a one-time code. The server may want one for every order, or only for orders that aren't
 * paid to the `saved` account.
 */
export function getNeedVerify(
  asked: CheckExchangeBefore,
  order: ExchangeOrder,
  saved?: ExchangeVOList,
): boolean {
  const { bindEmail, emailCode, bindPhone, phoneCode, withdrawalVerify } = asked
  if (bindEmail || emailCode || bindPhone || phoneCode) return true
  return !!withdrawalVerify && !!saved && !isSameAccount(order, saved)
}

/**
 * Returns where the one-time code is sent: to the player's verified e-mail address or phone number, or to a new one
 * that the server wants him to add. `null` if there is neither.
 */
export function getVerifyType(
  asked: CheckExchangeBefore,
  account: AcccountInfo,
): VerifyCodeDialogType | null {
  if (account.verifyEmail) return 'email'
  if (account.verifyMobile) return 'mobile'
  if (asked.bindEmail || asked.emailCode) return 'unBindEmail'
  return asked.bindPhone || asked.phoneCode ? 'unBindMobile' : null
}

/**
 * Reloads the player's contacts before an order. If that fails, those that have loaded before stay valid. Throws if there
 * are none: he may need a one-time code.
 */
export async function renewContacts(): Promise<AcccountInfo> {
  const { state } = locator.find('WalletController')
  const isSamePlayer = watchPlayer()
  try {
    const account = await withRetries(WalletRepository.accountInfo)
    if (isSamePlayer()) state.accountInfo = account
    return account
  } catch (error) {
    if (!state.accountInfo) throw error
    logFailure(error)
    return state.accountInfo
  }
}

const isEmail = ({ type }: CodeContact) => type === 'email' || type === 'unBindEmail'

type SendEmail = (address: string) => Promise<void>

function send(contact: CodeContact, sendEmail: SendEmail) {
  const { account, mobileArea } = contact
  return isEmail(contact)
    ? sendEmail(account)
    : WalletRepository.sendPhoneCode(account, mobileArea, session.user.areaCode)
}

/** Requests a one-time code. If the server wants a captcha to be solved first, shows it and tries again. */
async function requestVerify(contact: CodeContact, sendEmail: SendEmail) {
  try {
    await send(contact, sendEmail)
  } catch (error) {
    const isSolved =
      isRefused(error, AnswerCode.captchaWanted) && (await SliderCaptcha.show({ account: contact.account }))
    if (!isSolved) throw error
    await send(contact, sendEmail)
  }
}

/** Adds a new e-mail address or phone number to the player's account. */
async function bind({ account, mobileArea }: CodeContact, code: string) {
  await bindContact(account, code, { mobileArea })
  KxToastWidget.showSuccess(account.includes('@') ? 'auth_email_success' : 'auth_phone_success')
}

const RESEND_SECONDS = 59
/** When the most recent code was requested. */
let requestedAt = 0
/**
 * Which kind of order the most recent code is for. Each kind has its own `sendEmail` function, which serves as its
 * marker here. `null`: there is no unused code.
 */
let codePurpose: SendEmail | null = null
onPlayerReset(() => (requestedAt = 0))
const secondsToResend = () =>
  Math.min(RESEND_SECONDS, Math.max(0, RESEND_SECONDS - (Date.now() - requestedAt) / 1000))

/**
 * Asks the player for the one-time code. Resolves with `undefined` if he closes the dialog. A new code is sent when
 * the dialog opens, except if `isSent` is set or an unused code is less than a minute old: that code is still valid.
 */
export function askCode(
  type: VerifyCodeDialogType,
  { email, mobile, mobileArea }: AcccountInfo,
  { isSent, sendEmail = WalletRepository.sendWithdrawEmail }: { isSent: boolean; sendEmail?: SendEmail },
) {
  const isKnown = type === 'email' || type === 'mobile'
  const wait = secondsToResend()
  const hasValidCode = isSent || (wait > 0 && codePurpose === sendEmail)
  const dialog = VerifyCodeDialog.show({
    type,
    account: (isKnown && (type === 'email' ? email : mobile)) || undefined,
    mobileAreaCode: mobileArea ?? undefined,
    autoStart: isKnown && !hasValidCode,
    isSent: hasValidCode,
    wait,
    async onSend(contact) {
      requestedAt = Date.now()
      codePurpose = sendEmail
      try {
        await requestVerify(contact, sendEmail)
      } catch (error) {
        codePurpose = null
        throw error
      }
    },
    async onConfirm(contact, code) {
      if (!isKnown) await bind(contact, code)
      codePurpose = null
      dialog.layer.close({ source: isEmail(contact) ? 'email' : 'mobile', code } satisfies Proof)
    },
  })
  return dialog as Promise<Proof | undefined>
}
