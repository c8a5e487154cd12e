import { Page, Refusal, serve } from '../core'
import { page } from '../web_page'

const STYLE = `body{display:grid;place-content:center;justify-items:center;gap:12px;padding:24px;text-align:center}h1{font-size:20px}img{width:72px}p{color:var(--text-secondary)}`

/** Sample pages for the links at the end of the lobby: social networks, gambling help and the licence. */
const PLACES: Record<string, [title: string, text: string]> = {
  facebook: ['Kelvo on Facebook', 'News, new games and the winners of the week.'],
  telegram: ['Kelvo on Telegram', 'The fastest way to hear of a bonus.'],
  x: ['Kelvo on X', 'What is on right now.'],
  instagram: ['Kelvo on Instagram', 'Pictures from the tables.'],
  youtube: ['Kelvo on YouTube', 'Big wins, replayed.'],
  'gamble-aware': ['Gamble aware', 'Free and confidential help for everyone whose play is no longer fun.'],
  regulator: ['Amaris Gaming Board', 'The board licenses and watches over online games.'],
  certificate: ['Licence AGB/2023/0417', 'Nimbra Interactive N.V. Status: valid.'],
}

const SEAL = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 155 52"><rect x=".5" y=".5" width="154" height="51" rx="8" fill="#1d262f" stroke="#fff" stroke-opacity=".12"/>
<path d="M27 9l14 5v10c0 9-6 15-14 19-8-4-14-10-14-19V14Z" fill="#2f9d78"/><path d="M20.5 25.5l4.7 4.7 8.6-9" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>
<g font-family="Roboto,Arial,sans-serif" fill="#fff"><text x="52" y="23" font-size="12" font-weight="700">Valid licence</text><text x="52" y="37" font-size="10" fill-opacity=".6">Amaris Gaming</text></g></svg>`

serve({
  'GET /operator/site/links/seal.svg': () => new Page('image/svg+xml', SEAL),
  'GET /operator/site/links/:place': ({ params }) => {
    const [title, text] = PLACES[params.place!] ?? []
    if (!title) throw new Refusal(404, 'There is no such page')
    return page(title, STYLE, `<img src="/operator/logo.svg" alt=""><h1>${title}</h1><p>${text}</p>`)
  },
})
