import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { listed } from '@/common/texts/string_utils'
import { session } from '@/session/session'
import { locale, tr } from '@/translation/message'

/** The player of rows that only fill a list. */
export const NOBODY = -1

type Who = { hide: number | null; username: string | null }

/** Runs as its own words do: a name or an amount beside words of another direction would change places. */
const apart = (text: string) => `\u2068${text}\u2069`

/** What was achieved, in a sentence that only English and Chinese have, and in short. */
export type Feat = readonly [sentence: string, name: string]

/** What players have achieved, in one line: who, what, and the amount. */
export function marqueeText(news: [who: Who, feat: Feat | undefined, amount: string | null][]) {
  const form = /^(en|zh)$/.test(locale.written) ? 0 : 1
  const currency = session.site.areaCurrency ?? ''
  const parts = news.map(([{ hide, username }, feat, amount]) => {
    const name = hide === 1 ? tr('jackpot_mystery_man') : (username ?? '')
    const money = WalletCurrency.amountByType(amount ?? '0', currency)
    return apart([apart(name), ...(feat ? [tr(feat[form])] : []), apart(money)].join(' '))
  })
  return parts.length ? `${listed(parts)}.` : ''
}
