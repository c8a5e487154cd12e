import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'
import type { Payment } from './deposit/payments'

// The keys under which the player's open orders are saved on the device. They are in a file of their own, so that the
// app can check for open orders at its start without loading the wallet.

export type PayoutName = 'withdrawal' | 'tip' | 'rain'
export const payoutKey = (name: PayoutName) => sealed(`payout_${name}_${session.user.id}`)
/** The payouts that were booked in the last seconds. */
export const bookedKey = () => sealed(`payouts_booked_${session.user.id}`)
export const paymentsKey = () => sealed(`orders_transfers_${session.user.id}`)

/**
 * Whether there may be an order whose result the player hasn't been told: a withdrawal, a tip or a "money rain" (a
 * gift to many players of a chat room).
 */
export const hasOpenPayouts = () =>
  (['withdrawal', 'tip', 'rain'] as const).some((name) => KxSharedPrefsUtil.getJson(payoutKey(name)))

/** Whether the app was closed while the payment page of a deposit was open. */
export const hasOpenPaymentPage = () =>
  !!KxSharedPrefsUtil.getJson<Payment[]>(paymentsKey())?.some(({ stage }) => /shown|started/.test(stage))
