import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { listed } from '@/common/texts/string_utils'
import { session } from '@/session/session'
import { locale, tr } from '@/translation/message'

/** The player id of empty rows, which only fill up a ranking. */
export const NOBODY = -1

type Who = { hide: number | null; username: string | null }

/** Isolates a text, so that it doesn't change places with words that run in another direction. */
const isolate = (text: string) => `\u2068${text}\u2069`

/** An achievement as two text keys: a sentence for English and Chinese, and a short name for other languages. */
export type Feat = readonly [sentence: string, name: string]

/** A line of news about players: each one's name, achievement and amount. */
export function marqueeText(news: [who: Who, feat: Feat | undefined, amount: string | null][]) {
  const form = /^(en|zh)$/.test(locale.written) ? 0 : 1
  const currency = session.site.areaCurrency ?? ''
  const parts = news.map(([{ hide, username }, feat, amount]) => {
    const name = hide === 1 ? tr('jackpot_mystery_man') : (username ?? '')
    const money = WalletCurrency.amountByType(amount ?? '0', currency)
    return isolate([isolate(name), ...(feat ? [tr(feat[form])] : []), isolate(money)].join(' '))
  })
  return parts.length ? `${listed(parts)}.` : ''
}
