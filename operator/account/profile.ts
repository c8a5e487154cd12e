import { betsOf, historyOf, payoutOf } from '../bets'
import { type Call, Refusal } from '../core'
import { gameRow } from '../game_rows'
import { allGames, type Game, gameById } from '../games/catalogue'
import { favouritesOf } from '../games/lists'
import { sum } from '../money'
import { people } from '../people'
import { type Player, playerById } from '../players'
import { chance } from '../records'
import { infoOf } from './accounts'

/** Of every switch, 0 is on and 1 off. */
export const privacyOf = (player: Player): Record<string, number> =>
  (player.more.privacy ??= {
    emailMarketingStatus: 0,
    hideGames: 1,
    hideRecord: 1,
    hideStatistics: 1,
    hideStatus: 1,
    rainStatus: 1,
  })

export const hides = (player: Player, what: string) => privacyOf(player)[what] === 0

for (const [i, player] of people.entries()) {
  const { pick } = chance(player.id)
  favouritesOf(player).push(...new Set(Array.from({ length: i % 4 }, () => pick(allGames).baseId)))
  if (i % 9 === 4) privacyOf(player).hideStatistics = 0
  if (i % 9 > 6) privacyOf(player).hideGames = 0
}

/** Who is looked at, and whether that player hides something from the one who looks. */
function seen(call: Call) {
  const player = playerById(Number(call.body.playerId))
  if (!player) throw new Refusal(500, 'This player does not exist')
  return { player, isHidden: (what: string) => player !== call.player && hides(player, what) }
}

function statisticsOf(player: Player) {
  const bets = historyOf(player)
  return {
    totalBets: bets.length,
    totalWins: bets.filter((bet) => Number(payoutOf(bet)) > Number(bet.stake)).length,
    totalWagered: sum(bets.map(({ stake }) => stake)).toFixed(2),
    currency: player.areaCurrency,
  }
}

export function profile(call: Call) {
  const { player, isHidden } = seen(call)
  const { headImg, vipLevel, areaCode, experience, currentLevelValue, nextLevelValue } = infoOf(player)
  return {
    playerId: player.id,
    userName: player.username,
    headImg,
    vipLevel,
    areaCode,
    experience,
    currentLevelValue,
    nextLevelValue,
    statistics: isHidden('hideStatistics') ? null : statisticsOf(player),
  }
}

/** The same game as the lists have it, under names of its own. */
function playedGame(game: Game) {
  const { baseId, icon, img, slug, ...row } = gameRow(game)
  return { ...row, browsingNumber: '0', gameId: baseId, gameIcon: icon, gameImg: img, gameSlug: slug }
}

export function playedGames(call: Call) {
  const { player, isHidden } = seen(call)
  if (isHidden('hideGames')) return { playerId: player.id }
  const times = new Map<Game, number>()
  for (const { game } of betsOf(player)) times.set(game, (times.get(game) ?? 0) + 1)
  const most = [...times].sort(([, a], [, b]) => b - a).map(([game]) => game)
  return {
    playerId: player.id,
    mostPlayedGames: most.slice(0, 3).map(playedGame),
    favourites: favouritesOf(player)
      .flatMap((id) => gameById(id) ?? [])
      .slice(0, 3)
      .map(playedGame),
  }
}
