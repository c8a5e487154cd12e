/*
 * Decides which pop-ups a caller gets on the home page. `popupsFor` goes through the `popups`
 * table in order, drops the entries meant for other callers or already sent today, and lets
 * `describe` build the rest from the call. `lastSent` is the memory behind the daily limit; it
 * lives in the process, so a restart clears it. `popupIcon` draws the icons that the site card
 * links to.
 */
import { linesOf } from '../areas/cashier'
import { wheelInfo } from '../areas/turntable'
import { firstDepositOf } from '../bonus/first_deposit'
import { FIRST_DEPOSIT } from '../bonus/terms'
import type { Call } from '../core'
import { inLanguages } from '../games/tabs'
import { dayText } from '../records'
import { type PosterName, POSTERS } from './posters'

/**
 * The numbers themselves, 0 and 1, reach the app, as `popupsFor` copies `pushFrequency` into its
 * answer.
 */
enum Frequency {
  always,
  daily,
}

interface Popup {
  id: number
  /** Who gets the pop-up: "1" players, "2" guests, "1,2" both. */
  loginTypes: string
  pushFrequency: Frequency
  /** The content of the pop-up; `null` if the caller shouldn't get it. */
  describe: (call: Call) => object | null
}

const named = (texts: ReturnType<typeof inLanguages>) =>
  texts.map(({ language, text }) => ({ language, name: text }))

/**
 * Returns a function, so that the picture's language is chosen for each request; without a
 * language header it is English. The poster must have a `line`, which becomes the content in all
 * its languages.
 */
const ad =
  (name: PosterName, promotion: number, specificInfo: object = {}) =>
  (call: Call) => ({
    type: 5,
    promotion,
    specificInfo,
    mobileImg: `/operator/posters/${name}.tall.${String(call.headers.language ?? 'en')}.svg`,
    content: named(POSTERS[name].line!),
    popupName: name,
  })

/**
 * A path of `null` gives an entry without a link, while an empty path links to the site's front
 * page. An empty icon stays empty instead of becoming an address.
 */
const sites: [icon: string, path: string | null, names: string][] = [
  [
    'globe',
    '',
    'Official site|官方网站|आधिकारिक साइट|Opisyal na site|Site oficial|Situs resmi|الموقع الرسمي|Sitio oficial|Trang chính thức|เว็บไซต์ทางการ|គេហទំព័រផ្លូវការ',
  ],
  [
    'send',
    '/links/telegram',
    'News on Telegram|Telegram 资讯|Telegram पर समाचार|Balita sa Telegram|Novidades no Telegram|Berita di Telegram|الأخبار على تيليجرام|Noticias en Telegram|Tin tức trên Telegram|ข่าวสารบน Telegram|ព័ត៌មាននៅ Telegram',
  ],
  [
    'smartphone',
    '/operator/updates/kelvo.apk',
    'App for Android|安卓应用|Android ऐप|App para sa Android|App para Android|Aplikasi Android|تطبيق أندرويد|App para Android|Ứng dụng Android|แอป Android|កម្មវិធី Android',
  ],
  [
    '',
    null,
    'Scan to get the app|扫码下载应用|ऐप के लिए स्कैन करें|I-scan para sa app|Escaneie e baixe o app|Pindai untuk aplikasinya|امسح للحصول على التطبيق|Escanea y baja la app|Quét để tải ứng dụng|สแกนเพื่อรับแอป|ស្កេនដើម្បីទាញយកកម្មវិធី',
  ],
]

/**
 * `siteConfig` is JSON text inside the answer, not a nested object. Keys count up as `sort` counts
 * down: with four sites, the first has key 1 and sort 4.
 */
const siteCard = ({ headers: { host, language = 'en' } }: Call) => ({
  type: 3,
  icon: `/operator/posters/site.card.${String(language)}.svg`,
  siteConfig: JSON.stringify(
    sites.map(([icon, path, names], i) => ({
      key: String(i + 1),
      sort: sites.length - i,
      link: path === null ? null : `http://${host}${path}`,
      icon: icon && `/operator/popups/${icon}.svg`,
      status: true,
      count: 0,
      nameList: named(inLanguages(names)),
    })),
  ),
})

/** The most important pop-up comes first. */
const popups: Popup[] = [
  {
    id: 701,
    loginTypes: '2',
    pushFrequency: Frequency.always,
    describe: ad('welcome', 7, { jumpType: '1' }),
  },
  { id: 702, loginTypes: '1,2', pushFrequency: Frequency.always, describe: ad('jackpot', 6) },
  { id: 703, loginTypes: '1', pushFrequency: Frequency.always, describe: ad('vip', 3) },
  { id: 704, loginTypes: '1', pushFrequency: Frequency.always, describe: ad('friends', 4) },
  {
    id: 705,
    loginTypes: '1,2',
    pushFrequency: Frequency.daily,
    describe: (call) => ({ type: 6, activityType: 12, specificInfo: wheelInfo(call) }),
  },
  { id: 706, loginTypes: '2', pushFrequency: Frequency.daily, describe: siteCard },
  {
    id: 707,
    loginTypes: '1',
    pushFrequency: Frequency.daily,
    // Only until the player has made his first deposit.
    describe: ({ player }) =>
      player && firstDepositOf(player)?.status === 1
        ? { type: 6, activityType: 9, specificInfo: { bonusRatio: String(FIRST_DEPOSIT.at(-1)![0]) } }
        : null,
  },
]

/** When a pop-up was last sent: the day, by pop-up and player, or by pop-up and a guest's phone. */
const lastSent = new Map<string, string>()

/**
 * The pop-ups for the home page. Browsers with the cookie `popups=seen` get none, so that nothing covers the page in
 * tests.
 */
export function popupsFor(call: Call) {
  const { player, headers } = call
  // Leaves before anything is noted in `lastSent`, so such a visit doesn't use up a daily pop-up.
  if (headers.cookie?.includes('popups=seen')) return []
  const today = dayText(Date.now())
  // `i` is the place in the whole table, so `sort` stays the same for a pop-up even when others
  // are left out: the first of seven gets 7, the last 1. Taking `describe` out keeps the function
  // out of the answer.
  return popups.flatMap(({ describe, ...popup }, i) => {
    if (!popup.loginTypes.includes(player ? '1' : '2')) return []
    // Player 42 gets the key "705 42" for pop-up 705. A guest who logs in changes from the phone's
    // key to the player's, and so can get a daily pop-up once more that day.
    const key = `${popup.id} ${player?.id ?? String(headers.devicecode)}`
    if (popup.pushFrequency === Frequency.daily && lastSent.get(key) === today) return []
    const about = describe(call)
    if (!about) return []
    // Noted only once there is something to show. If `describe` returns `null`, the pop-up can
    // still be sent later the same day.
    lastSent.set(key, today)
    return {
      ...popup,
      sort: popups.length - i,
      closeType: 1,
      saveType: 1,
      displayPage: 1,
      pushConfig: 1,
      ...about,
    }
  })
}

/**
 * The view runs from -6 to 30 both ways, which puts a margin of 6 around lines drawn on a grid of
 * 24.
 */
export async function popupIcon(name: string) {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-6 -6 36 36"><rect x="-6" y="-6" width="36" height="36" rx="10" fill="#20c68b33"/><g fill="none" stroke="#02e291" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${await linesOf(name)}</g></svg>`
}
