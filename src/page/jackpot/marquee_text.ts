import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { session } from '@/session/session'
import { tr } from '@/translation/message'

/** The player of rows that only fill a list. */
export const NOBODY = -1

type Who = { hide: number | null; username: string | null }

/** Isolated, or words of another direction would pull a name or an amount to the wrong end. */
const apart = (text: string) => `\u2068${text}\u2069`

/** What players have achieved, in one line: who, what (a text key), and the amount. */
export function marqueeText(news: [who: Who, phrase: string | undefined, amount: string | null][]) {
  const currency = session.site.areaCurrency ?? ''
  const parts = news.map(([{ hide, username }, phrase = '', amount]) =>
    [
      apart(hide === 1 ? tr('jackpot_mystery_man') : (username ?? '')),
      tr(phrase),
      apart(WalletCurrency.amountByType(amount ?? '0', currency)),
    ]
      .filter(Boolean)
      .join(' '),
  )
  return parts.length ? `${parts.join(', ')}.` : ''
}
