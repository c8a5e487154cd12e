import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { type Tip, WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { serverTimeOf } from '@/kernel/server_time'
import { FAIR_WHILE, outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { partnerOf } from '../records/gift_records'
import { askCode, isWrongCode } from '../withdrawal/verification'

/** Money that a player gives away: a tip, or a rain. */
export interface Gift {
  /** Asks the server whether it may be; nothing moves yet. */
  check: () => Promise<void>
  /** Has a code sent to the player's address. */
  sendEmail: (address: string) => Promise<void>
  send: (code?: string) => Promise<void>
  /** The newest of its kind that the player has given. */
  records: () => Promise<WalletTipsEntityRecords[]>
  /** Whether a record tells of it. */
  isIt: (record: WalletTipsEntityRecords) => boolean
}

/** "unknown": the answer got lost, and the records do not show it. "dropped": the player has changed his mind, or left. */
export type Outcome = 'given' | 'unknown' | 'dropped'

const GIVEN = 2
/** The newest tips, or else rains, that the player has given. */
export const givenGifts = async (isTip: boolean) =>
  (await WalletRepository.tips(1, GIVEN, isTip)).records ?? []

export function tipOf(tip: Tip): Gift {
  const receiver = tip.receivePlayerUsername.toLowerCase()
  return {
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

/**
 * From the server's first yes to the booked gift. Run it within a `single()`. Fails with what the server has refused;
 * then nothing has moved.
 */
export async function give(gift: Gift): Promise<Outcome> {
  const hasLeft = whileHere()
  const [account, earlier] = await Promise.all([
    WalletRepository.accountInfo(),
    // The same gift may have been made before.
    gift.records().catch(() => []),
    gift.check(),
  ])
  if (hasLeft()) return 'dropped'
  const known = new Set(earlier.map(({ orderNo }) => orderNo))
  const isIt: Gift['isIt'] = (one) => !known.has(one.orderNo) && gift.isIt(one)
  return proveAndSend({ ...gift, isIt }, account, hasLeft)
}

function codeWay({ verifyEmail, verifyMobile }: AcccountInfo) {
  if (session.site.verifyEmail && verifyEmail) return 'email'
  return session.site.verifyMobile && verifyMobile ? 'mobile' : null
}

async function proveAndSend(
  gift: Gift,
  account: AcccountInfo,
  hasLeft: () => boolean,
  isSent = false,
): Promise<Outcome> {
  const way = codeWay(account)
  const proof = way && (await askCode(way, account, { isSent, sendEmail: gift.sendEmail }))
  if ((way && !proof) || hasLeft()) return 'dropped'
  try {
    return await send(gift, proof?.code)
  } catch (error) {
    if (!way || hasLeft() || !isWrongCode(error)) throw error
    KxToastWidget.showError(kxErrorMessage(error))
    return proveAndSend(gift, account, hasLeft, true)
  }
}

/** The server's clock is known to a second. */
const TOLERANCE = 5000

async function send(gift: Gift, code?: string): Promise<Outcome> {
  const sent = Date.now()
  const isBooked = async () => {
    const records = await gift.records()
    const since = serverTimeOf(sent) - TOLERANCE
    return records.some((one) => (one.coinsTimeLong ?? 0) > since && gift.isIt(one))
  }
  try {
    await outcomeOf(
      async () => {
        await gift.send(code)
        return true
      },
      isBooked,
      FAIR_WHILE,
    )
    return 'given'
  } catch (error) {
    if (error instanceof NotSuccessException && !error.isLost) throw error
    return 'unknown'
  }
}
