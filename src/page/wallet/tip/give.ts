import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { type Tip, WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { type Ending, named, place } from '@/network/orders'
import { kxErrorMessage } from '@/network/response'
import { session } from '@/session/session'
import { titleOf } from '../order_title'
import { partnerOf } from '../records/gift_records'
import type { Unfinished } from '../unfinished_orders'
import { askCode, isWrongCode, type Proof } from '../withdrawal/verification'

/** Money that a player gives away: a tip, or a rain. */
export interface Gift {
  /** The same for whoever tries the same again. */
  name: string
  /** As the player knows it. */
  title: () => string
  /** What it is made of anew after a restart. */
  about: Unfinished
  /** Asks the server whether it may be; nothing moves yet. */
  check: () => Promise<void>
  /** Has a code sent to the player's address. */
  sendEmail: (address: string) => Promise<void>
  send: (code?: string) => Promise<void>
  /** The newest of its kind that the player has given. */
  records: () => Promise<WalletTipsEntityRecords[]>
  /** Whether a record tells of it. */
  isIt: (record: WalletTipsEntityRecords) => boolean
  /** What the record tells beyond that, and whether it says all that was wanted. */
  nameOf?: (record: WalletTipsEntityRecords) => string
  fits?: (record: WalletTipsEntityRecords) => boolean
}

const GIVEN = 2
/** The newest tips, or else rains, that the player has given. */
export const givenGifts = async (isTip: boolean) =>
  (await WalletRepository.tips(1, GIVEN, isTip)).records ?? []

export function tipOf(tip: Tip): Gift {
  const receiver = tip.receivePlayerUsername.toLowerCase()
  return {
    name: ['tip', tip.currency.toUpperCase(), money(tip.money), receiver].join(' '),
    title: () => titleOf('common_tips', tip.money, tip.currency, tip.receivePlayerUsername),
    about: { tip },
    check: () => WalletRepository.sendTipCheck(tip),
    sendEmail: WalletRepository.sendTipEmail,
    send: (emailCode) => WalletRepository.sendTip(tip, { emailCode }),
    records: () => givenGifts(true),
    isIt: (record) =>
      record.currency?.toUpperCase() === tip.currency.toUpperCase() &&
      money(record.amount).abs().eq(money(tip.money)) &&
      String(partnerOf(record)).toLowerCase() === receiver,
  }
}

function codeWay({ verifyEmail, verifyMobile }: AcccountInfo) {
  if (session.site.verifyEmail && verifyEmail) return 'email'
  return session.site.verifyMobile && verifyMobile ? 'mobile' : null
}

export const SENT = 'wallet_multiple_give_tip_send_success' as const

interface Told {
  /** Whether the form is still before the player. */
  isHere: () => boolean
  /** What the player reads then; without it he sees that it has gone. */
  success?: string
  /** It has arrived. */
  given: () => unknown
  /** The server has said no, and nothing has moved. */
  refused: (error: unknown) => void
}

/** The newest records that look like a gift. */
export const tracesOf = async (gift: Gift) =>
  (await gift.records()).filter(gift.isIt).map((record) => ({
    key: record.orderNo,
    time: record.coinsTimeLong ?? 0,
    result: undefined,
    name: gift.nameOf?.(record),
    fits: gift.fits?.(record),
  }))

/** From the server's first yes to the booked gift, with the code that the site may ask for. */
export function give(gift: Gift, told: Told, isSent = false): Promise<Ending> {
  let proof: Proof | undefined
  return place({
    wish: gift.name,
    about: gift.about,
    name: gift.title,
    repeats: 'booksAgain',
    async prepare() {
      const [account] = await Promise.all([WalletRepository.accountInfo(), gift.check()])
      // Nobody wants to be asked for a code in the middle of a game.
      if (!told.isHere()) return 'order_left'
      const way = codeWay(account)
      if (!way) return true
      proof = await askCode(way, account, { isSent, sendEmail: gift.sendEmail })
      return !!proof || 'declined'
    },
    send: () => gift.send(proof?.code),
    look: () => tracesOf(gift),
    keyOf: 'unsaid',
    done(_, when) {
      if (when === 'late') KxToastWidget.showSuccess(named(gift.title, SENT))
      else if (told.success && when === 'now') KxToastWidget.showSuccess(told.success)
      return told.given()
    },
    refused(error) {
      if (!proof || !isWrongCode(error)) return told.refused(error)
      KxToastWidget.showError(kxErrorMessage(error))
      return give(gift, told, true)
    },
  })
}
