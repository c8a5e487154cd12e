import { locator } from '@/kernel/locator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { session } from '@/session/session'

export interface SharedPrize {
  id: Id | null
  activityId: Id | null
  prizeId: Id | null
  /** The player who has won the prize. */
  playerId: number | null
  type: number | null
}

export const site = () => session.site.showDomain ?? ''

/** The query of a link to a shared prize. `missing` is written in place of values that are `null`. */
export function sharedQuery({ id, activityId, prizeId, playerId, type }: SharedPrize, missing: 0 | null = 0) {
  const values = { id, a: activityId, p: prizeId, s: playerId, t: type, now: Date.now() }
  return `?${Object.entries(values)
    .map(([key, value]) => `${key}=${value ?? missing}`)
    .join('&')}`
}

/** Parameters that are removed from links from outside, where they could hold another player's token. In lower case. */
export const OF_THE_APP = ['token', 'islogin', 'lang', 'app', 'now']

const language = () => `&lang=${KxSharedPrefsUtil.getString('language') ?? 'null'}&app=1`

/** Parameters with which the website acts for the player. They hold his token: never log or share them. */
export const forPlayer = (about = '') =>
  `${language()}${about}&isLogin=${session.isLoggedIn}${session.isLoggedIn ? `&token=${session.user.token}` : ''}`

/** Like `forPlayer()`, but for the page that is shown over a game. The result holds the player's token, too. */
export const forPlayerInGame = () => `&token=${session.user.token}${language()}`

/** The link that the player sends to others. It opens in any browser. */
export const publicLink = (query: string) =>
  `${site()}/web/static/share/jackpot_share_info${query.replaceAll('&', '/')}/c=${locator.find('UserService').getInviteCode()}`
