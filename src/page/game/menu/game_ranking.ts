/*
 * Loads both rankings of a game with one pair of requests and shows one at a time. A load resets
 * the flags first, then either fills both lists together or stores an error message. Switching
 * picks the other list without a new request for it.
 */
import type { GameRankBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { ReportEvent } from '@/api/report/report_event'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
import type { GameController } from '../game_controller'

/** Two rankings of the wins in a game: the biggest, and the luckiest. */
export class GameRanking extends Controller {
  isBigWins = true
  bigWinsList: GameRankBean[] = []
  luckyWinsList: GameRankBean[] = []
  /**
   * True from the start: while no rows are there, the menu then reserves ten of them, 55 * 10 +
   * 176 = 726 pixels.
   */
  isRankLoading = true
  isRankError = false
  rankErrorMessage = ''

  private readonly _newest = latest()

  constructor(private readonly _game: GameController) {
    super()
  }

  get rankList() {
    return this.isBigWins ? this.bigWinsList : this.luckyWinsList
  }

  /**
   * Loads again only after a failure; lists that have come stay as they are.
   */
  override onReturn() {
    if (this.isRankError) void this.getRankingData()
  }

  async getRankingData() {
    const { gameId } = this._game
    this.isRankLoading = true
    this.isRankError = false
    try {
      await this._newest(
        Promise.all([
          GameRepository.getRanking(gameId, 'game-biggest'),
          GameRepository.getRanking(gameId, 'game-trophies'),
        ]),
        ([big, lucky]) => {
          this.bigWinsList = big
          this.luckyWinsList = lucky
          this.isRankLoading = false
        },
      )
    } catch (error) {
      // One failed request is enough to get here, because `Promise.all` rejects as a whole. Both
      // lists then keep their earlier rows.
      this.rankErrorMessage = kxErrorMessage(error)
      this.isRankError = true
      this.isRankLoading = false
    }
  }

  changeRank(isBigWins: boolean) {
    const { gameId, state } = this._game
    void ReportEvent.submit(isBigWins ? 'big_wins_click' : 'lucky_wins_click', {
      arg: {
        page: 'game',
        game_id: String(gameId),
        type_game: state.gameDetail.tags?.[0]?.nameList?.[0]?.name ?? '',
      },
    })
    this.isBigWins = isBigWins
  }
}
