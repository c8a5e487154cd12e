import { assign } from '@/kernel/assign'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { Controller, State } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { currentReward } from '@/page/wallet/first_deposit/reward_config'

class LockedGamesState extends State {
  /** The first page of the games of the first-deposit bonus. */
  lockedGameList: HomeGameBean[] = []
  lockedGameIds: Id[] = []
  lockedGameTotal = 0
}

/**
 * The games of the first-deposit bonus. Empty if the bonus has ended, or if the wallet has another currency selected.
 */
export class LockedGames extends Controller {
  readonly state = new LockedGamesState()
  private readonly _newest = latest()

  override onInit() {
    const { state: wallet, firstDeposit } = locator.find('WalletController')
    this.watch(
      () => [firstDeposit.state.firstDepositTask, wallet.selectedCurrency],
      () => this.checkLockedGamesWithCurrency().catch(reportError),
    )
  }

  async checkLockedGamesWithCurrency() {
    const { state: wallet, firstDeposit } = locator.find('WalletController')
    const { config = {} } = currentReward(firstDeposit.state.firstDepositTask) ?? {}
    const { gameIds = [], gameType, taskId, rewardCurrency } = config
    const isOffered =
      [2, 3, 4].includes(gameType!) && rewardCurrency === wallet.selectedCurrency.toUpperCase()
    if (!isOffered || !gameIds.length) {
      this._newest.drop()
      assign(this.state, new LockedGamesState())
      return
    }
    this.state.lockedGameIds = gameIds
    const games = BonusRepository.getTaskGameByGameIds(String(taskId), gameIds, 1)
    await this._newest(games, ({ records, total }) => {
      this.state.lockedGameList = records ?? []
      this.state.lockedGameTotal = total ?? 0
    })
  }
}
