import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'
import type { Payment } from './deposit/payments'

// The keys under which the device keeps the player's open orders. They are part of the first load, the wallet is not.

export type PayoutName = 'withdrawal' | 'tip' | 'rain'
export const payoutKey = (name: PayoutName) => sealed(`payout_${name}_${session.user.id}`)
export const paymentsKey = () => sealed(`orders_transfers_${session.user.id}`)
/** Where version 1.4.2 kept orders whose result was open. */
export const oldOrdersKey = () => sealed(`orders_${session.user.id}`)

/** Whether the player may have yet to learn the result of a payout. */
export const hasOpenPayouts = () =>
  [oldOrdersKey(), ...(['withdrawal', 'tip', 'rain'] as const).map(payoutKey)].some((key) =>
    KxSharedPrefsUtil.getJson(key),
  )

/** Whether the app was closed while a page with a payment was open. */
export const hasOpenPaymentPage = () =>
  !!KxSharedPrefsUtil.getJson<Payment[]>(paymentsKey())?.some(({ stage }) => /shown|started/.test(stage))
