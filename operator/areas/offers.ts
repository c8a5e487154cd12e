/*
 * Shows the terms of an offer as a web page, with a poster above tables of amounts. The route
 * finds a function in `OFFERS` by the name in the address and hands it the currency and the texts;
 * the function returns HTML put together with `table` and `money`. The figures are read from the
 * modules for bonuses, levels and the jackpot at each request, so the page follows them.
 */
import { WalletCurrency } from '../../src/common/amounts/wallet_currency'
import { accountOf } from '../account/accounts'
import { THRESHOLDS } from '../account/vip_levels'
import { GIFTS } from '../bonus/tasks'
import { firstDepositIn, TURNOVER } from '../bonus/terms'
import { Refusal, serve } from '../core'
import { activities, poolOf } from '../jackpot/activities'
import { hidden, type Place, placesOf } from '../jackpot/ranking'
import { convert } from '../money'
import { textsOf } from '../texts'
import { CURRENCY as VIP_CURRENCY } from '../vip/levels'
import { round } from '../wallet/channels'
import { escaped, languageOf, page } from '../web_page'

type Texts = ReturnType<typeof textsOf<'offers'>>

/**
 * `bdi` keeps the order of sign and digits intact when the text around the amount runs from right
 * to left, as in Arabic.
 */
const money = (amount: string | number, currency: string) =>
  `<bdi>${WalletCurrency.amountByType(amount, currency)}</bdi>`

/**
 * Cells go in as HTML, since callers pass markup from `money` and `racer`. Text that comes from a
 * player has to be escaped before it gets here.
 */
function table(rows: string[][], head: string[] = []) {
  const line = (cells: string[], tag: string) =>
    `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join('')}</tr>`
  return `<table>${line(head, 'th')}${rows.map((row) => line(row, 'td')).join('')}</table>`
}

const NOBODY = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><rect width="32" height="32" fill="#42586b"/><g fill="#8b98a4"><circle cx="16" cy="13" r="5.5"/><path d="M5 32a11 11 0 0 1 22 0z"/></g></svg>')}`

const racer = ({ player }: Place, place: number, texts: Texts) => {
  // A player who hides himself gets a general name and the grey figure. The same figure stands in
  // further down for a player with no picture.
  const [name, picture] = hidden(player)
    ? [texts.hidden, NOBODY]
    : [escaped(player.username), accountOf(player).headImg]
  return `<i>${place}</i><img src="${picture || NOBODY}" alt=""><bdi>${name}</bdi>`
}

/** The terms of each offer, as HTML. */
const OFFERS: Record<string, (currency: string, texts: Texts) => string> = {
  welcome(currency, texts) {
    const { tiers, limit } = firstDepositIn(currency)
    const rows = tiers.map(({ ratio, min }) => [money(min, currency), `<bdi>+${ratio}%</bdi>`])
    const terms = [
      [texts.limit, money(limit, currency)],
      [texts.turnover, `x${TURNOVER}`],
    ]
    return table(rows, [texts.leastDeposit, texts.bonus]) + table(terms)
  },
  /** The pool of the daily race, and what its leaders would win now. */
  race(currency, texts) {
    const race = activities[0]!
    // The pool and the rewards are reckoned in dollars, so they are converted before they are
    // formatted.
    const inCurrency = (dollars: Parameters<typeof convert>[0]) =>
      money(convert(dollars, 'USD', currency), currency)
    const places = placesOf(race).slice(0, 20)
    return (
      table([[texts.pool, inCurrency(poolOf(race))]]) +
      table(places.map((place, i) => [racer(place, i + 1, texts), inCurrency(place.reward)]))
    )
  },
  vip(currency, texts) {
    // Gifts start at level 1 but thresholds at level 0, hence the shift: `GIFTS[0]` is shown as V1
    // beside `THRESHOLDS[1]`. `THRESHOLDS` must therefore be longer than `GIFTS` by at least one.
    const rows = GIFTS.map((dollars, i) => [
      `V${i + 1}`,
      String(THRESHOLDS[i + 1]),
      money(round(dollars, currency), currency),
    ])
    const rate = texts.rate.replace('{currency}', money(1, VIP_CURRENCY))
    return `${table(rows, [texts.level, texts.experience, texts.bonus])}<p>${rate}</p>`
  },
}

serve({
  'GET /operator/site/offers/:name': (call) => {
    const { name = '' } = call.params
    const about = OFFERS[name]
    // Refuses an unknown name before it is used in the poster's address and the title.
    if (!about) throw new Refusal(404, 'Not found')
    const language = languageOf(call)
    const body = about(call.query.get('currency') ?? 'PHP', textsOf('offers', language))
    const poster = `<img src="/operator/posters/${name}.wide.${language}.svg" alt="">`
    return page(name, '', `<main class="offer">${poster}${body}</main>`, { language, lasts: 0 })
  },
})
