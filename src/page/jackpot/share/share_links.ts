import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { session } from '@/session/session'

export interface SharedPrize {
  id: Id | null
  activityId: Id | null
  prizeId: Id | null
  /** Who has won it. */
  playerId: number | null
  type: number | null
}

export const site = () => session.site.showDomain ?? ''

/** The site expects `missing` for what a prize does not say. */
export function sharedQuery({ id, activityId, prizeId, playerId, type }: SharedPrize, missing: 0 | null = 0) {
  const values = { id, a: activityId, p: prizeId, s: playerId, t: type, now: Date.now() }
  return `?${Object.entries(values)
    .map(([key, value]) => `${key}=${value ?? missing}`)
    .join('&')}`
}

/** What the app alone tells the site, in small letters. A link that brings its own could speak for another player. */
export const OF_THE_APP = ['token', 'islogin', 'lang', 'app', 'now']

const language = () => `&lang=${KxSharedPrefsUtil.getString('language') ?? 'null'}&app=1`

/** What the site's page has to know to act for the player. Never for the public link, nor for the log. */
export const forPlayer = (about = '') =>
  `${language()}${about}&isLogin=${session.isLoggedIn}${session.isLoggedIn ? `&token=${session.user.token}` : ''}`

/** The same for the page that shows over a game. */
export const forPlayerInGame = () => `&token=${session.user.token}${language()}`

/** What the player hands to others; it opens in any browser. */
export const publicLink = (query: string) =>
  `${site()}/web/static/share/jackpot_share_info${query.replaceAll('&', '/')}/c=${locator.find('UserService').getInviteCode()}`
