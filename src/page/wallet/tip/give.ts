import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { type Tip, WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import type { Ending } from '@/network/attempt'
import { kxErrorMessage } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { session, watchPlayer } from '@/session/session'
import { titleOf } from '../order_title'
import { askFirst, type Booked, payOut, type PayoutKind } from '../payout'
import { partnerOf } from '../records/gift_records'
import { askCode, isWrongCode, renewContacts } from '../withdrawal/verification'

const GIVEN = 2
export const SENT = 'wallet_multiple_give_tip_send_success' as const

/**
 * Loads the newest tips that the player has sent in a currency. If `isTip` is `false`, loads his "money rains"
 * instead (gifts to many players of a chat room).
 */
export async function fetchGiven(currency: string, isTip: boolean): Promise<WalletTipsEntityRecords[]> {
  const { records } = await WalletRepository.tips(1, GIVEN, isTip)
  return (records ?? []).filter((record) => record.currency?.toUpperCase() === currency.toUpperCase())
}

export const TIP: PayoutKind<Tip> = {
  name: 'tip',
  titleOf: (tip) => titleOf('common_tips', tip.money, tip.currency, tip.receivePlayerUsername),
  async recordsLike(tip) {
    const isLike = (record: WalletTipsEntityRecords) => {
      const receiver = String(partnerOf(record)).toLowerCase()
      const fits = !receiver || receiver === tip.receivePlayerUsername.toLowerCase()
      return fits && money(record.amount).abs().eq(money(tip.money))
    }
    const records = await fetchGiven(tip.currency, true)
    const title = TIP.titleOf(tip)
    return records.filter(isLike).map(({ coinsTimeLong }) => ({ time: coinsTimeLong ?? 0, title }))
  },
  success: SENT,
}

/**
 * Money that the player gives away: a tip for one other player, or a "money rain" (a gift to many players of a chat
 * room).
 */
export interface Gift<Order = any> {
  kind: PayoutKind<Order>
  order: Order
  /** Asks the server whether the player may send the gift. No money is sent yet. */
  check: () => Promise<void>
  /** Asks the server to e-mail a one-time code to the player. */
  sendEmail: (address: string) => Promise<void>
  send: (code?: string) => Promise<void>
}

export const tipOf = (tip: Tip): Gift<Tip> => ({
  kind: TIP,
  order: tip,
  check: () => WalletRepository.sendTipCheck(tip),
  sendEmail: WalletRepository.sendTipEmail,
  send: (emailCode) => WalletRepository.sendTip(tip, { emailCode }),
})

/** Returns how the player gets the one-time code; `null` if none is needed, or if he has no verified contact. */
function codeChannel({ verifyEmail, verifyMobile }: AcccountInfo) {
  if (session.site.verifyEmail && verifyEmail) return 'email'
  return session.site.verifyMobile && verifyMobile ? 'mobile' : null
}

interface GiftForm {
  /** Whether the player is still looking at the form. */
  isHere: () => boolean
  /** The message after a successful gift. Not set if the player sees the gift anyway, for example in the chat. */
  success?: string
  onGiven: () => unknown
  /** Called if the server has refused the gift. No money was taken. */
  onRefused: (error: unknown) => void
}

/** Sends a gift. Before that, the server checks it, and the player enters a one-time code if one is needed. */
export async function give(gift: Gift, { isHere, success, onGiven, onRefused }: GiftForm): Promise<Ending> {
  const { kind, order, sendEmail } = gift
  const isSamePlayer = watchPlayer()
  try {
    const answers = await askFirst(kind, () => Promise.all([renewContacts(), withRetries(gift.check)]))
    if (!answers) return 'unsent'
    const [account] = answers
    const channel = codeChannel(account)
    for (let isSent = false; ; isSent = true) {
      if (!isSamePlayer()) return 'dropped'
      // If the player has left the form, the gift isn't sent: the code dialog would interrupt him elsewhere.
      if (!isHere()) {
        KxToastWidget.showWarning('order_left')
        return 'unsent'
      }
      const proof = channel && (await askCode(channel, account, { isSent, sendEmail }))
      if (channel && !proof) return 'unsent'
      try {
        const onBooked = ({ isTold }: Booked<unknown>) => {
          if (!isTold && success) KxToastWidget.showSuccess(success)
          return onGiven()
        }
        return await payOut(kind, { order, code: proof?.code, send: () => gift.send(proof?.code), onBooked })
      } catch (error) {
        if (!proof || !isWrongCode(error)) throw error
        KxToastWidget.showError(kxErrorMessage(error))
      }
    }
  } catch (error) {
    if (!isSamePlayer()) return 'dropped'
    onRefused(error)
    return 'failed'
  }
}
