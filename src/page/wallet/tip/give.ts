import type { AcccountInfo } from '@/api/wallet/wallet_info_bean'
import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { type Tip, WalletRepository } from '@/api/wallet/wallet_repository'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { isSince } from '@/kernel/server_time'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { partnerOf } from '../records/gift_records'
import { askCode, isWrongCode } from '../withdrawal/verification'
import { type Doubt, Doubts } from './doubts'

/** Money that a player gives away: a tip, or a rain. */
export interface Gift {
  /** The same for whoever tries the same again. */
  name: string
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

/**
 * "unknown": the answer got lost, and the records do not show it. "arrived": so it was before, and now they do; nothing
 * has gone out again. Of both the player has been told. "dropped": he has changed his mind, or left.
 */
export type Outcome = 'given' | 'arrived' | 'unknown' | 'dropped'

const GIVEN = 2
/** The newest tips, or else rains, that the player has given. */
export const givenGifts = async (isTip: boolean) =>
  (await WalletRepository.tips(1, GIVEN, isTip)).records ?? []

export function tipOf(tip: Tip): Gift {
  const receiver = tip.receivePlayerUsername.toLowerCase()
  return {
    name: ['tip', tip.currency.toUpperCase(), money(tip.money), receiver].join(' '),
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

const TOLD = {
  arrived: () => KxToastWidget.showPrompt('wallet_gift_arrived'),
  unknown: () => KxToastWidget.showWarning('wallet_gift_unknown'),
}

/**
 * From the server's first yes to the booked gift. Run it within a `single()`. Fails with what the server has refused;
 * then nothing has moved.
 */
export async function give(gift: Gift): Promise<Outcome> {
  const hasLeft = whileHere()
  const doubts = new Doubts()
  const outcome = (await outcomeBefore(gift, doubts)) ?? (await giveAnew(gift, doubts, hasLeft))
  if (hasLeft()) return 'dropped'
  if (outcome === 'arrived' || outcome === 'unknown') TOLD[outcome]()
  return outcome
}

/** What has become of the last try, when its answer got lost. Nothing when the same may go out. */
async function outcomeBefore(gift: Gift, doubts: Doubts): Promise<Outcome | null> {
  const doubt = doubts.of(gift.name)
  if (!doubt) return null
  try {
    if (!(await isBooked(gift, doubt))) return null
    doubts.set(gift.name)
    return 'arrived'
  } catch {
    return 'unknown'
  }
}

async function giveAnew(gift: Gift, doubts: Doubts, hasLeft: () => boolean): Promise<Outcome> {
  if (hasLeft()) return 'dropped'
  const [account, earlier] = await Promise.all([
    WalletRepository.accountInfo(),
    // The same gift may have been made before.
    gift.records().catch(() => []),
    gift.check(),
  ])
  if (hasLeft()) return 'dropped'
  const known = earlier.filter(gift.isIt).map(({ orderNo }) => orderNo)
  return proveAndSend(gift, account, hasLeft, (code) => send(gift, known, doubts, code))
}

function codeWay({ verifyEmail, verifyMobile }: AcccountInfo) {
  if (session.site.verifyEmail && verifyEmail) return 'email'
  return session.site.verifyMobile && verifyMobile ? 'mobile' : null
}

async function proveAndSend(
  gift: Gift,
  account: AcccountInfo,
  hasLeft: () => boolean,
  send: (code?: string) => Promise<Outcome>,
  isSent = false,
): Promise<Outcome> {
  const way = codeWay(account)
  const proof = way && (await askCode(way, account, { isSent, sendEmail: gift.sendEmail }))
  if ((way && !proof) || hasLeft()) return 'dropped'
  try {
    return await send(proof?.code)
  } catch (error) {
    if (!way || hasLeft() || !isWrongCode(error)) throw error
    KxToastWidget.showError(kxErrorMessage(error))
    return proveAndSend(gift, account, hasLeft, send, true)
  }
}

async function isBooked(gift: Gift, { sent, known }: Doubt) {
  const records = await gift.records()
  return records.some(
    (one) => isSince(one.coinsTimeLong ?? 0, sent) && !known.includes(one.orderNo) && gift.isIt(one),
  )
}

async function send(gift: Gift, known: Doubt['known'], doubts: Doubts, code?: string): Promise<Outcome> {
  const doubt = { sent: Date.now(), known }
  doubts.set(gift.name, doubt)
  const order = async () => {
    await gift.send(code)
    return true
  }
  try {
    await outcomeOf(order, () => isBooked(gift, doubt))
  } catch (error) {
    if (!(error instanceof NotSuccessException) || error.isLost) return 'unknown'
    doubts.set(gift.name)
    throw error
  }
  doubts.set(gift.name)
  return 'given'
}
