/*
 * Answers requests for a player's profile and played games, within the limits of his privacy
 * switches. The switches are created with their defaults at first access and stay with the player.
 * Both answers start at `findProfile`, which pairs the player with a check of what to withhold.
 * While loading, the code also gives the bots favourites and switches, so that profiles differ.
 */
import { betsOf, historyOf, payoutOf } from '../bets'
import { type Call, Refusal } from '../core'
import { gameRow } from '../game_rows'
import { allGames, type Game, gameById } from '../games/catalogue'
import { favouritesOf } from '../games/lists'
import { sum } from '../money'
import { bots } from '../bots'
import { type Player, playerById } from '../players'
import { seededRandom } from '../records'
import { infoOf } from './accounts'

/** The player's privacy switches: 0 is on, 1 is off. */
export const privacyOf = (player: Player): Record<string, number> =>
  (player.more.privacy ??= {
    emailMarketingStatus: 0,
    hideGames: 1,
    hideRecord: 1,
    hideStatistics: 1,
    hideStatus: 1,
    rainStatus: 1,
  })

/**
 * A name without a switch gives `undefined`, which counts as not hidden.
 */
export const hides = (player: Player, what: string) => privacyOf(player)[what] === 0

// The index spreads the cases: bots 4 and 13 hide their statistics, bots 7, 8, 16 and 17 their
// games. Double picks are dropped, so a bot can have fewer than `i % 4` favourites.
for (const [i, player] of bots.entries()) {
  const { pick } = seededRandom(player.id)
  favouritesOf(player).push(...new Set(Array.from({ length: i % 4 }, () => pick(allGames).baseId)))
  if (i % 9 === 4) privacyOf(player).hideStatistics = 0
  if (i % 9 > 6) privacyOf(player).hideGames = 0
}

/** Finds the player whose profile is requested. `isHidden` tells what he hides from the one who asks. */
function findProfile(call: Call) {
  const player = playerById(Number(call.body.playerId))
  if (!player) throw new Refusal(500, 'This player does not exist')
  // Players see their own data whatever their switches say.
  return { player, isHidden: (what: string) => player !== call.player && hides(player, what) }
}

function statisticsOf(player: Player) {
  const bets = historyOf(player)
  // A bet counts as won only if it pays more than its stake: 10 back for 10 is no win.
  return {
    totalBets: bets.length,
    totalWins: bets.filter((bet) => Number(payoutOf(bet)) > Number(bet.stake)).length,
    totalWagered: sum(bets.map(({ stake }) => stake)).toFixed(2),
    currency: player.areaCurrency,
  }
}

export function profile(call: Call) {
  const { player, isHidden } = findProfile(call)
  // `infoOf` also updates the stored VIP level from the experience, so the level is taken from its
  // result.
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

/** A game in the form that profiles use: like other lists, but with other field names. */
function playedGame(game: Game) {
  const { baseId, icon, img, slug, ...row } = gameRow(game)
  return { ...row, browsingNumber: '0', gameId: baseId, gameIcon: icon, gameImg: img, gameSlug: slug }
}

export function playedGames(call: Call) {
  const { player, isHidden } = findProfile(call)
  if (isHidden('hideGames')) return { playerId: player.id }
  const times = new Map<Game, number>()
  for (const { game } of betsOf(player)) times.set(game, (times.get(game) ?? 0) + 1)
  // The sort is stable: games with equally many bets stay in the order in which they first came
  // up.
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
