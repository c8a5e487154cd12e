import type { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { sane } from '@/common/texts/sane_text'
import { text } from '@/kernel/record'

// Two series of codes tell the same: tips given and received, then money rain given and received.
const GIVEN = [20070, 10035, 20074, 10037]
const RAIN = [20074, 10037, 20076, 10038]

export const isGiven = ({ op }: WalletTipsEntityRecords) => GIVEN.includes(op ?? 0)
const isRain = ({ op }: WalletTipsEntityRecords) => RAIN.includes(op ?? 0)

/** Whom a tip went to or came from. */
function otherOf(tip: WalletTipsEntityRecords): string {
  try {
    const names = JSON.parse(tip.expand ?? '')
    const key = isGiven(tip) ? 'receivePlayerUsername' : 'sendPlayerUsername'
    return sane(text)(names[key], key) ?? ''
  } catch {
    return ''
  }
}

/** Who else had a part in it: a name, or how many there were. */
export const partnerOf = (gift: WalletTipsEntityRecords): string | number =>
  isRain(gift) ? (gift.rainCount ?? gift.username ?? '') : otherOf(gift)

/** The order number of the rain itself: what somebody has caught of it has a number of its own. */
export const rainNumberOf = (rain: WalletTipsEntityRecords) =>
  (isGiven(rain) ? rain.orderNo : rain.expand) ?? ''
