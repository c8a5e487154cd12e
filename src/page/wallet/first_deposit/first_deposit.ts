import { assign } from '@/kernel/assign'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { FirstDepositState } from './first_deposit_state'
import { currentReward } from './reward_config'

/** The bonus on the player's first deposit. Some games can be locked until he has unlocked or cancelled the bonus. */
export class FirstDeposit extends Controller {
  readonly state = new FirstDepositState()
  private readonly _newestTask = latest()

  constructor(private readonly _selectedCurrency: () => string) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newestTask.drop()
      assign(this.state, new FirstDepositState())
    })
    this.watch(this._selectedCurrency, () => this.checkDepositData())
  }

  async getPlayerFirstChargeTask() {
    if (!session.isLoggedIn) return
    await this._newestTask(BonusRepository.getPlayerFirstChargeRebateTask(), (task) => {
      this.state.firstDepositTask = task
      // Without a bonus, no game is locked.
      if (!currentReward(task)?.config) this.state.lockGameIds = []
      this.checkDepositData()
    })
  }

  /** Loads the bonus, unless it has already loaded. */
  async checkFirstDeposit() {
    if (Object.keys(this.state.firstDepositTask).length) this.checkDepositData()
    else await this.getPlayerFirstChargeTask()
    return this.state.firstDepositTask
  }

  /** Sets which games the bonus locks, and the highest percentage that it pays. */
  checkDepositData() {
    const { state } = this
    const { config } = currentReward(state.firstDepositTask) ?? {}
    if (!config) return
    const { gameIds, rewardCurrency, firstChargeRebateConfigList: tiers } = config
    state.lockGameIds = rewardCurrency === this._selectedCurrency().toUpperCase() ? (gameIds ?? []) : []
    if (!tiers) return
    const best = Math.max(0, ...tiers.map(({ bonusRatio }) => bonusRatio ?? 0))
    state.firstDepositBonusRatio = best
    state.firstDepositRatioText = `${Number.isInteger(best) ? best.toFixed(1) : best}%`
    state.firstDepositAnimation = true
  }

  stopFirstDepositAnimation() {
    if (!this.state.firstDepositAnimation) return
    assign(this.state, {
      firstDepositAnimation: false,
      firstDepositRatioText: '',
      firstDepositTask: {},
    })
  }

  clearLockGameIds() {
    assign(this.state, { firstDepositTask: {}, firstDepositAnimation: false, lockGameIds: [] })
  }

  /** Whether the player can't play this game while his bonus is running. */
  isLockedGame(gameId: number): boolean {
    const allowed = this.state.lockGameIds
    const all = allowed.length === 1 && Number(allowed[0]) === -1
    return allowed.length > 0 && !all && !allowed.some((id) => Number(id) === gameId)
  }
}
