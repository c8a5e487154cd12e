import { bindContact } from '@/api/account/bind_contact'
import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { CheckExchangeBefore, ExchangeOrder, ExchangeVOList } from '@/api/wallet/withdraw_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { AnswerCode } from '@/network/answer_code'
import { NotSuccessException } from '@/network/response'
import { SliderCaptcha } from '@/page/account/account_safe_verify/slider_captcha'
import {
  type CodeContact,
  VerifyCodeDialog,
  type VerifyCodeDialogType,
} from '@/page/account/account_verify/verify_code_dialog'
import { onPlayerReset, session } from '@/session/session'
import { isSameAccount } from './account_rows'

const CODE_WANTED = [AnswerCode.emailCodeWanted, AnswerCode.smsCodeWanted]
const isRefused = (error: unknown, code: number) =>
  error instanceof NotSuccessException && error.code === code
export const isWrongCode = (error: unknown) => isRefused(error, AnswerCode.wrongCode)
export const isCodeWanted = (error: unknown) => CODE_WANTED.some((code) => isRefused(error, code))

/** How an order shows that it is the player's own: by a one-time code, or by nothing. */
export interface Proof {
  source: 'email' | 'mobile' | ''
  code: string
}

/** Whether an order needs a one-time code. `saved` is the account that was used before. */
export function getNeedVerify(
  asked: CheckExchangeBefore,
  order: ExchangeOrder,
  saved?: ExchangeVOList,
): boolean {
  const { bindEmail, emailCode, bindPhone, phoneCode, withdrawalVerify } = asked
  if (bindEmail || emailCode || bindPhone || phoneCode) return true
  return !!withdrawalVerify && !!saved && !isSameAccount(order, saved)
}

/** A verified contact goes first, whichever the server has named; `null` when there is none and none to bind. */
export function getVerifyType(
  asked: CheckExchangeBefore,
  account: AcccountInfo,
): VerifyCodeDialogType | null {
  if (account.verifyEmail) return 'email'
  if (account.verifyMobile) return 'mobile'
  if (asked.bindEmail || asked.emailCode) return 'unBindEmail'
  return asked.bindPhone || asked.phoneCode ? 'unBindMobile' : null
}

const isEmail = ({ type }: CodeContact) => type === 'email' || type === 'unBindEmail'

type SendEmail = (address: string) => Promise<void>

function send(contact: CodeContact, sendEmail: SendEmail) {
  const { account, mobileArea } = contact
  return isEmail(contact)
    ? sendEmail(account)
    : WalletRepository.sendPhoneCode(account, mobileArea, session.user.areaCode)
}

/** Has a code sent; the server may want a puzzle solved first. */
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

/** Makes a new address or number the player's own. */
async function bind({ account, mobileArea }: CodeContact, code: string) {
  await bindContact(account, code, { mobileArea })
  KxToastWidget.showSuccess(account.includes('@') ? 'auth_email_success' : 'auth_phone_success')
}

const WAIT = 59
/** When the last code was asked for. */
let askedAt = 0
/** What it is good for, until it has been typed. */
let openFor: SendEmail | null = null
onPlayerReset(() => (askedAt = 0))
const restOfWait = () => Math.min(WAIT, Math.max(0, WAIT - (Date.now() - askedAt) / 1000))

/**
 * Asks the player for the code; gives nothing when he closes the dialog. With `isSent` the last one still counts, and so
 * does one that he has just been sent and hasn't typed: another would make it worthless.
 */
export function askCode(
  type: VerifyCodeDialogType,
  { email, mobile, mobileArea }: AcccountInfo,
  { isSent, sendEmail = WalletRepository.sendWithdrawEmail }: { isSent: boolean; sendEmail?: SendEmail },
) {
  const isKnown = type === 'email' || type === 'mobile'
  const wait = restOfWait()
  const isOnItsWay = isSent || (wait > 0 && openFor === sendEmail)
  const dialog = VerifyCodeDialog.show({
    type,
    account: (isKnown && (type === 'email' ? email : mobile)) || undefined,
    mobileAreaCode: mobileArea ?? undefined,
    autoStart: isKnown && !isOnItsWay,
    isSent: isOnItsWay,
    wait,
    async onSend(contact) {
      askedAt = Date.now()
      openFor = sendEmail
      try {
        await requestVerify(contact, sendEmail)
      } catch (error) {
        openFor = null
        throw error
      }
    },
    async onConfirm(contact, code) {
      if (!isKnown) await bind(contact, code)
      openFor = null
      dialog.layer.close({ source: isEmail(contact) ? 'email' : 'mobile', code } satisfies Proof)
    },
  })
  return dialog as Promise<Proof | undefined>
}
