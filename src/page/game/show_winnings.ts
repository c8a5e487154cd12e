import { watch } from 'vue'
import { JackpotWinningBean } from '@/api/jackpot/jackpot_winning_bean'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { tr } from '@/translation/message'
import { JackpotShareManager } from '../jackpot/share/jackpot_share_manager'
import { CoinAwardOverlay } from '../jackpot/winning/coin_award_overlay'
import { plainPrizeText } from '@/common/amounts/prize_text'
import { watchPlayer } from '@/session/session'
import type { GameState } from './game_state'

/** How long the animation of flying coins takes. After it, a message shows the amount. */
const AWARD = 3000

/**
 * Shows the jackpot prizes that the player wins while a game is open, one after the other. They wait while another
 * page covers the game, because he may be paying there. Ends when the game's page closes.
 */
export function showWinnings(game: GameState) {
  const waiting: JackpotWinningBean[] = []
  /** The player is claiming or sharing a prize, so the next one must wait. */
  let isBusy = false
  const isInFront = () => navigator.top?.name === '/game'

  async function showNext() {
    const prize = isInFront() && !isBusy ? waiting.shift() : undefined
    if (!prize) return
    isBusy = true
    const { id, rewardLevel, rewardCurrency, rewardAmount } = prize
    const shown = {
      id: String(id),
      level: rewardLevel ?? 1,
      currency: rewardCurrency ?? '',
      amount: rewardAmount ?? '0.0',
      onClaim: () => award(prize),
    }
    const dialog = () => import('../jackpot/winning/winning_prize_dialog.vue')
    const isClaimed = await navigator.dialog(dialog, shown, { unasked: true })
    if (isClaimed) return
    isBusy = false
    void showNext()
  }

  function award(prize: JackpotWinningBean) {
    const isSamePlayer = watchPlayer()
    const amount = plainPrizeText(prize.rewardAmount, prize.rewardCurrency)
    CoinAwardOverlay.show({ isGame: game.isJackpotGame })
    setTimeout(() => {
      if (!isSamePlayer()) return
      const received = tr('jackpot_bonus_received')
      // Invisible characters around the amount keep its currency sign in place in Arabic texts.
      KxShowSnackbar.showSnackbarMoreText(received, `${received} \u2068${amount}\u2069`)
      void JackpotShareManager.gameShare(prize, game.isJackpotGame)
    }, AWARD)
  }

  watch(isInFront, showNext)
  EventBusUtils.listen({
    showWinningDialog(prize: unknown) {
      waiting.push(JackpotWinningBean.fromJson(prize))
      void showNext()
    },
    showOtherWinningDialog() {
      isBusy = false
      void showNext()
    },
  })
}
