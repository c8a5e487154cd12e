import { accountOf, findPlayer } from '../account/accounts'
import { calm, guard } from '../account/captcha'
import { checkCode, phone, sendCode } from '../account/codes'
import { desk } from '../areas/cashier_desk'
import { type Call, loggedIn, Refusal } from '../core'
import type { Player } from '../players'
import { ledgerOf } from './ledger'
import { reaches } from './payees'

/** The payment service of euros and pounds wants to know who pays. */
export const identityOf = (player: Player) => (player.more.payerChecked ? 'ACTIVE' : 'NONE')

export function checkIdentity(player: Player, currency: string) {
  const isAsked = currency === 'EUR' || currency === 'GBP'
  if (isAsked && identityOf(player) !== 'ACTIVE') throw new Refusal(500, 'KYC verification is required first')
}

export const savedFor = (player: Player, currency: string, type?: string) =>
  ledgerOf(player).accounts.filter((one) => one.currency === currency && (!type || one.type === type))

/** What the next withdrawal will ask for. */
export function codesFor(player: Player) {
  const { verifyEmail, verifyMobile } = accountOf(player)
  const isKnown = !!(verifyEmail || verifyMobile)
  const byPhone = desk.code === 'mobile'
  return {
    bindEmail: !isKnown && !byPhone,
    bindPhone: !isKnown && byPhone,
    emailCode: isKnown && desk.code === 'email',
    phoneCode: isKnown && byPhone,
    withdrawalVerify: true,
  }
}

/** Spends the code of a withdrawal; refuses one without a code to an account that is new. */
export function checkOwner(player: Player, { body }: Call, currency: string) {
  const { source, code, type } = body
  const { verifyEmail, verifyMobile } = accountOf(player)
  const prefersPhone = !verifyEmail && (verifyMobile > 0 || desk.code === 'mobile')
  const byPhone = source ? source === 'mobile' : prefersPhone
  const address = byPhone ? phone(player.mobileArea, player.mobile) : player.email
  if (code) {
    checkCode(address, code)
    calm(address)
    return
  }
  const { bindEmail, bindPhone } = codesFor(player)
  const saved = savedFor(player, currency, type)
  const isNew = saved.length > 0 && !saved.some((one) => reaches(one, body))
  if (isNew || bindEmail || bindPhone || desk.code)
    throw new Refusal(byPhone ? 10010011 : 10010009, 'Please enter the code that we have sent you')
}

/** Sends a code for money that leaves a wallet. */
export const mailCode =
  ({ isGuarded }: { isGuarded: boolean }) =>
  (call: Call) => {
    const player = loggedIn(call)
    const account = String(call.body.account)
    if (!account.includes('@')) throw new Refusal(500, 'This is no e-mail address')
    const owner = findPlayer(account)
    if (owner && owner !== player) throw new Refusal(10010502, 'This e-mail address is in use')
    if (isGuarded) guard(account, call.body)
    sendCode(account)
  }
