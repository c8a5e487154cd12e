import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { session } from '@/session/session'
import { tr } from '@/translation/message'

/** The player of rows that only fill a list. */
export const NOBODY = -1

type Who = { hide: number | null; username: string | null }

/** Runs as its own words do: a name or an amount beside words of another direction would change places. */
const apart = (text: string) => `\u2068${text}\u2069`

/** What players have achieved, in one line: who, what (a text key), and the amount. */
export function marqueeText(news: [who: Who, phrase: string | undefined, amount: string | null][]) {
  const currency = session.site.areaCurrency ?? ''
  const parts = news.map(([{ hide, username }, phrase, amount]) => {
    const name = hide === 1 ? tr('jackpot_mystery_man') : (username ?? '')
    const money = WalletCurrency.amountByType(amount ?? '0', currency)
    return apart([apart(name), ...(phrase ? [tr(phrase)] : []), apart(money)].join(' '))
  })
  return parts.length ? `${parts.join(', ')}.` : ''
}
