import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { sane } from '@/common/texts/sane_text'
import { text } from '@/kernel/record'

// The server has two codes for each kind of record: 20070 and 10035 mean a sent tip, 20074 and 10037 a sent "money
// rain" (a gift to many players of a chat room), 20076 and 10038 a received one.
const GIVEN = [20070, 10035, 20074, 10037]
const RAIN = [20074, 10037, 20076, 10038]

export const isGiven = ({ op }: WalletTipsEntityRecords) => GIVEN.includes(op ?? 0)
const isRain = ({ op }: WalletTipsEntityRecords) => RAIN.includes(op ?? 0)

/** Returns the other player's name: the receiver of a sent tip, or the sender of a received tip. */
function otherPlayerOf(tip: WalletTipsEntityRecords): string {
  try {
    const names = JSON.parse(tip.expand ?? '')
    const key = isGiven(tip) ? 'receivePlayerUsername' : 'sendPlayerUsername'
    return sane(text)(names[key], key) ?? ''
  } catch {
    return ''
  }
}

/**
 * For a tip, returns the name of the other player. For a "money rain" (a gift to many players of a chat room),
 * returns how many players received money.
 */
export const partnerOf = (gift: WalletTipsEntityRecords): string | number =>
  isRain(gift) ? (gift.rainCount ?? gift.username ?? '') : otherPlayerOf(gift)

/**
 * Returns the order number of a "money rain" (a gift to many players of a chat room). Each player who received a part
 * of it has a record of his own, with this number in `expand`.
 */
export const rainNumberOf = (rain: WalletTipsEntityRecords) =>
  (isGiven(rain) ? rain.orderNo : rain.expand) ?? ''
