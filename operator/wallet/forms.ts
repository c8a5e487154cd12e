import { Refusal } from '../core'
import { COUNTRIES } from '../countries'
import type { Player } from '../players'
import type { Channel } from './channels'
import { ledgerOf } from './ledger'
import { banksOf } from './methods'

const BY_PHONE = ['Maya', 'Nequi', 'OVO', 'Easypaisa', 'BKASH', 'NAGAD']
const BY_NAME = ['UPI', 'PIX', 'eSewa']

/** The fields that a deposit needs besides its amount, separated by commas. */
function fieldsOf({ currency, method, kind }: Channel) {
  if (kind !== 'cashier') return ''
  if (method === 'BANK' && banksOf(currency).length)
    return currency === 'PHP' ? 'bankName,name,accountNo' : 'bankName,name,accountNo,bankCode'
  if (BY_PHONE.includes(method)) return 'phone'
  return method === 'BANK' || BY_NAME.includes(method) ? 'name' : ''
}

export function formOf(channel: Channel) {
  const type = fieldsOf(channel)
  if (!type) return null
  // These services only take phone numbers of their own country.
  const home = COUNTRIES.find(({ currency }) => currency === channel.currency)
  const code = type === 'phone' ? `+${home!.mobileArea}` : ''
  const banks = type.startsWith('bankName') ? banksOf(channel.currency) : []
  return { type, code, rechargeBankVOS: banks.map(({ name, ...bank }) => ({ ...bank, bankName: name })) }
}

/** What the player entered in this form for his last deposit. */
export function lastForm(player: Player, { currency, method }: Channel) {
  const last = ledgerOf(player).deposits.find((one) => one.method === method && one.currency === currency)
  const { bankCode, bankName, name, mobile, accountNo } = last?.form ?? {}
  return { bankCode, bankName, name, phone: mobile, accountNo }
}

/** Refuses an incomplete form, an unknown bank, and a bank code that doesn't belong to the bank. */
export function checkForm(channel: Channel, form: Record<string, string>) {
  for (const field of fieldsOf(channel).split(',').filter(Boolean)) {
    const value = form[field === 'phone' ? 'mobile' : field]
    if (!value?.trim()) throw new Refusal(500, `Please fill in the whole form: ${field} is missing`)
  }
  const bank = banksOf(channel.currency).find(({ name }) => name === form.bankName)
  if (form.bankName && !bank) throw new Refusal(500, 'Please choose one of the listed banks')
  if (form.bankCode && form.bankCode !== bank?.bankCode)
    throw new Refusal(500, 'This is not the code of the bank')
}
