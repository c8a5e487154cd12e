import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'
import type { Payment } from './deposit/payments'

// The keys under which the player's open orders are saved on the device. They are in a file of their own, so that the
// app can check for open orders at its start without loading the wallet.

export type PayoutName = 'withdrawal' | 'tip' | 'rain'
export const payoutKey = (name: PayoutName) => sealed(`payout_${name}_${session.user.id}`)
export const paymentsKey = () => sealed(`orders_transfers_${session.user.id}`)
/** The key under which version 1.4.2 of the app has saved its open orders. */
export const oldOrdersKey = () => sealed(`orders_${session.user.id}`)

/**
 * Whether there may be an order whose result the player hasn't been told: a withdrawal, a tip or a "money rain" (a
 * gift to many players of a chat room).
 */
export const hasOpenPayouts = () =>
  [oldOrdersKey(), ...(['withdrawal', 'tip', 'rain'] as const).map(payoutKey)].some((key) =>
    KxSharedPrefsUtil.getJson(key),
  )

/** Whether the app was closed while the payment page of a deposit was open. */
export const hasOpenPaymentPage = () =>
  !!KxSharedPrefsUtil.getJson<Payment[]>(paymentsKey())?.some(({ stage }) => /shown|started/.test(stage))
