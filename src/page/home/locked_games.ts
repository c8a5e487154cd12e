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
  /** The first page of the games of the first-deposit bonus; `null` while it loads. */
  lockedGameList: HomeGameBean[] | null = []
  lockedGameIds: Id[] = []
  /** `undefined` while it loads. */
  lockedGameTotal?: number = undefined
}

/**
 * The games of the first-deposit bonus. Empty if the bonus has ended, or if the wallet has another currency selected.
 */
export class LockedGames extends Controller {
  readonly state = new LockedGamesState()
  /**
   * Whether the place of these games in the lobby is on the screen. Meanwhile, they come and go only if the player chooses
   * another currency. Otherwise, the games below would jump away from under his finger.
   */
  isPlaceSeen = false
  /** Whether the games will come or go once their place is off the screen. */
  private _isPutOff = false
  private readonly _newest = latest()

  override onInit() {
    const { state: wallet, firstDeposit } = locator.find('WalletController')
    const check = (isChosen = false) => this.checkLockedGamesWithCurrency(isChosen).catch(reportError)
    this.watch(
      () => firstDeposit.state.firstDepositTask,
      () => check(),
    )
    this.watch(
      () => wallet.selectedCurrency,
      (_, before) => check(!!before),
    )
    this.watch(
      () => this.isPlaceSeen,
      () => this._isPutOff && check(),
    )
  }

  /** `isChosen`: the player has just chosen another currency. */
  async checkLockedGamesWithCurrency(isChosen = false) {
    const { state } = this
    const { state: wallet, firstDeposit } = locator.find('WalletController')
    const { config } = currentReward(firstDeposit.state.firstDepositTask) ?? {}
    // While the wallet reloads the bonus, its games stay.
    if (!config && firstDeposit.state.lockGameIds.length) return
    const { gameIds = [], gameType, taskId, rewardCurrency } = config ?? {}
    const isOffered =
      [2, 3, 4].includes(gameType!) &&
      rewardCurrency === wallet.selectedCurrency.toUpperCase() &&
      gameIds.length > 0
    this._isPutOff = this.isPlaceSeen && !isChosen && isOffered !== state.lockedGameIds.length > 0
    if (this._isPutOff) return
    if (!isOffered) {
      this._newest.drop()
      assign(state, new LockedGamesState())
      return
    }
    if (!state.lockedGameIds.length) state.lockedGameList = null
    state.lockedGameIds = gameIds
    const games = BonusRepository.getTaskGameByGameIds(String(taskId), gameIds, 1)
    try {
      await this._newest(games, ({ records, total }) => {
        state.lockedGameList = records ?? []
        state.lockedGameTotal = total ?? 0
      })
    } catch (error) {
      state.lockedGameList ??= []
      throw error
    }
  }
}
