import { accountOf, findPlayer } from '../account/accounts'
import { resetTries, guard } from '../account/captcha'
import { checkCode, phone, sendCode } from '../account/codes'
import { settings } from '../areas/cashier_settings'
import { type Call, loggedIn, Refusal } from '../core'
import type { Player } from '../players'
import { ledgerOf } from './ledger'
import { isSameAccount } from './payees'

/** Whether the payment service for euros and pounds has confirmed who the player is. */
export const identityOf = (player: Player) => (player.more.payerChecked ? 'ACTIVE' : 'NONE')

export function checkIdentity(player: Player, currency: string) {
  const isAsked = currency === 'EUR' || currency === 'GBP'
  if (isAsked && identityOf(player) !== 'ACTIVE') throw new Refusal(500, 'KYC verification is required first')
}

export const savedFor = (player: Player, currency: string, type?: string) =>
  ledgerOf(player).accounts.filter((one) => one.currency === currency && (!type || one.type === type))

/** Which code the next withdrawal needs, or whether the player has to confirm an address first. */
export function codesFor(player: Player) {
  const { verifyEmail, verifyMobile } = accountOf(player)
  const isKnown = !!(verifyEmail || verifyMobile)
  const byPhone = settings.code === 'mobile'
  return {
    bindEmail: !isKnown && !byPhone,
    bindPhone: !isKnown && byPhone,
    emailCode: isKnown && settings.code === 'email',
    phoneCode: isKnown && byPhone,
    withdrawalVerify: true,
  }
}

/** Checks the one-time code of a withdrawal. It needs one for a new account, or if the settings ask for codes. */
export function checkOwner(player: Player, { body }: Call, currency: string) {
  const { source, code, type } = body
  const { verifyEmail, verifyMobile } = accountOf(player)
  const prefersPhone = !verifyEmail && (verifyMobile > 0 || settings.code === 'mobile')
  const byPhone = source ? source === 'mobile' : prefersPhone
  const address = byPhone ? phone(player.mobileArea, player.mobile) : player.email
  if (code) {
    checkCode(address, code)
    resetTries(address)
    return
  }
  const { bindEmail, bindPhone } = codesFor(player)
  const saved = savedFor(player, currency, type)
  const isNew = saved.length > 0 && !saved.some((one) => isSameAccount(one, body))
  if (isNew || bindEmail || bindPhone || settings.code)
    throw new Refusal(byPhone ? 10010011 : 10010009, 'Please enter the code that we have sent you')
}

/**
 * Sends a one-time code by e-mail for a withdrawal, tip or rain. With `isGuarded`, a puzzle is needed after three
 * codes.
 */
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
