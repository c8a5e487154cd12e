import { THRESHOLDS } from '../account/vip_levels'
import { type Call, Refusal, serve } from '../core'
import { LANGUAGES } from '../games/tabs'
import { activities } from '../jackpot/activities'
import { hidden, placesOf } from '../jackpot/ranking'
import { convert } from '../money'
import { FIRST_DEPOSIT } from './bonus'
import { page } from './web_pages'

const STYLE = `body{min-height:100vh;font:16px/1.4 system-ui,sans-serif;color:#fff;background:#181f25}img{display:block;width:100%}
table{width:100%;padding:12px 16px 32px;border-spacing:0 8px}td{padding:12px 16px;background:#2a3641}td:first-child{border-radius:8px 0 0 8px}
td:last-child{border-radius:0 8px 8px 0;color:#f4ca59;font-weight:600;text-align:right}`

const number = new Intl.NumberFormat('en', { maximumFractionDigits: 2 })
const pesos = (amount: number) => `₱\u00a0${number.format(amount)}`

/** Who leads in the daily race, and what that would win. */
const race = () =>
  placesOf(activities[0]!)
    .slice(0, 20)
    .map(({ player, reward }, i) => [
      `${i + 1}. ${hidden(player) ? '•••' : player.username}`,
      pesos(Number(convert(reward, 'USD', 'PHP'))),
    ])

/** What each offer is about, in figures: they need no translation. */
const TABLES: Record<string, () => string[][]> = {
  welcome: () =>
    FIRST_DEPOSIT.map(([ratio, from, to]) => [`${pesos(from)} – ${number.format(to)}`, `+${ratio}%`]),
  race,
  vip: () => THRESHOLDS.map((from, level) => [`VIP ${level}`, `${number.format(from)} XP`]),
}

function offer({ params }: Call) {
  const { name = '' } = params
  const language = LANGUAGES.find((one) => one === params.language) ?? 'en'
  const rows = TABLES[name]?.()
  if (!rows) throw new Refusal(404, 'Not found')
  const cells = rows.map((row) => `<tr>${row.map((cell) => `<td>${cell}</td>`).join('')}</tr>`)
  return page(
    name,
    STYLE,
    `<body><img src="/operator/posters/${name}.wide.${language}.svg" alt=""><table>${cells.join('')}</table>`,
  )
}

serve({ 'GET /operator/site/offers/:name.:language': offer })
