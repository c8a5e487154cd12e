import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import type { JackpotWinningBean } from '@/api/jackpot/jackpot_winning_bean'
import { navigator } from '@/kernel/navigator'
import { session, watchPlayer } from '@/session/session'
import { claimReward } from '../winning/claims'
import { forPlayerInGame, publicLink, sharedQuery, site } from './share_links'

const server = new JackpotRepository()

/** Lets the player share a prize that he has won in a game, and then claim the reward for sharing. */
export async function shareWin(win: JackpotWinningBean, isGame: boolean) {
  const { id, jackpotActivityId: activityId, jackpotId: prizeId, type } = win
  const isSamePlayer = watchPlayer()
  const { id: playerId } = session.user
  const names = [activityId, prizeId, playerId].map(String) as [string, string, string]
  const isShareable = await server.addAssistanceList(...names)
  // Nothing opens if the player has left the game meanwhile, or opened another page above it.
  if (!isShareable || !isSamePlayer() || navigator.top?.name !== '/game') return

  const query = sharedQuery({ id, activityId, prizeId, playerId, type }, null)
  const reward = await navigator.dialog(() => import('../winning/winning_prize_share_dialog.vue'), {
    url: `${site()}/jackpot-game-share${query}${forPlayerInGame()}`,
    shareUrl: publicLink(query),
    collect: () => server.shareJackpot(...names),
  })
  if (!reward) return
  await navigator.dialog(() => import('../winning/congratulations_dialog.vue'), {
    currency: reward.rewardCurrency ?? '',
    freeBonus: reward.rewardAmount ?? '0',
    title: 'common_congratulations',
    isGame,
    onClaim: () => claimReward(reward.jackpotBonusId),
  })
}
