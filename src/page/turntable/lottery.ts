import { RewardType } from '@/api/turntable/free_spin_reward_config'
import { FreeSpinData } from '@/api/turntable/turntable_records'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { exactSum } from '@/common/amounts/exact_amounts'
import { KxSafeParser } from '@/common/parsing/kx_safe_parser'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils, type NoData } from '@/kernel/event_bus'
import { dataIn } from '@/network/data_of'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { onPlayerReset, whileHere } from '@/session/session'
import { showTurntableWinningOverlay } from './spin/turntable_winning_overlay'
import type { TurntableController } from './turntable_controller'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The place of the segment that the wheel stops at, from 0. */
    freeSpinResult: number
    /** The wheel goes back to rest. */
    freeSpinResultDismiss: NoData
  }
}

/** The player has no spins left, or the activity is another one by now. */
const OUTDATED = 10140014
/** How long a win is shown. */
const SHOWN = 3000

/** The spins: the server draws, the wheel turns there, and then the player gets what it has brought. */
export class Lottery extends Controller {
  constructor(private readonly _wheel: TurntableController) {
    super()
  }

  override onInit() {
    onPlayerReset(() => this.end())
  }

  async freeSpinLottery() {
    if (!(await this.draw())) return
    const { freeSpinData, isSpinning } = this._wheel.state
    // The wheel has gone meanwhile, and with it the spin.
    if (!isSpinning) return void this._wheel.freeSpinShowInfo()
    EventBusUtils.fire('freeSpinResult', (freeSpinData.level ?? 0) - 1)
  }

  /** Uses a spin; tells whether `freeSpinData` holds its result. The next one waits until `end`. */
  async draw(): Promise<boolean> {
    const { state } = this._wheel
    const { spinCount, taskPushId } = state.turntableInfo
    // Coins in flight still belong to the last result.
    if (state.isSpinning || state.coinAmount || spinCount < 1) return false
    const hasLeft = whileHere()
    Object.assign(state, { isSpinning: true, animateAmount: true })
    try {
      const answer = await TurntableRepository.freeSpinLottery(String(taskPushId))
      if (this.isClosed || hasLeft()) return false
      state.freeSpinData = FreeSpinData.fromJson(dataIn(answer))
      state.turntableInfo.spinCount--
      return true
    } catch (error) {
      if (this.isClosed || hasLeft()) return false
      this.end()
      const isOutdated = error instanceof NotSuccessException && error.code === OUTDATED
      KxToastWidget.showError(isOutdated ? 'freeSpin_Error' : kxErrorMessage(error))
      // The spin may have counted although its answer got lost.
      void this._wheel.freeSpinShowInfo()
      void this._wheel.queryLotteryRecords()
      return false
    }
  }

  /** The wheel has stopped. */
  showTurntableWinning() {
    const { state } = this._wheel
    const { freeSpinData, turntableInfo } = state
    showTurntableWinningOverlay(freeSpinData, turntableInfo.rewardCurrency)
    this.after(SHOWN, () => {
      if (state.isSpinning && state.freeSpinData === freeSpinData) this.initTurntableWinningData()
    })
  }

  initTurntableWinningData() {
    const { freeSpinData } = this._wheel.state
    const { type, amount } = freeSpinData
    const spins = type === RewardType.spins ? Math.trunc(KxSafeParser.parseDouble(amount)) : 0
    this.end()
    if (type === RewardType.range) return this.collect(amount ?? '0')
    if (spins) this._wheel.addCount(spins)
    else if (type !== RewardType.nothing) void this._wheel.freeSpinShowInfo()
    else this._offerEasyCashOut(freeSpinData)
    void this._wheel.queryLotteryRecords()
  }

  end() {
    EventBusUtils.fire('freeSpinResultDismiss')
    this._wheel.state.isSpinning = false
  }

  /** Lets coins carry an amount to the player's. */
  collect(coinAmount: string) {
    Object.assign(this._wheel.state, { coinAmount, animateAmount: true })
  }

  /** The coins have arrived. */
  async turntableAllAnimationComplete() {
    const { state } = this._wheel
    // The next spin may bring another while this waits.
    const { freeSpinData } = state
    const amount = exactSum(state.turntableInfo.myAmount, state.coinAmount)
    state.coinAmount = ''
    await this._wheel.changeMyAmount(amount)
    void this._wheel.queryLotteryRecords()
    this._offerEasyCashOut(freeSpinData)
  }

  /** The server gives the last spins away, once what this one has brought is there. */
  private _offerEasyCashOut(freeSpinData: FreeSpinData) {
    if (freeSpinData.easyStatus !== 1 || this._wheel.state.turntableInfo.isReached) return
    freeSpinData.easyStatus = 2
    this._wheel.showEasyCashOut()
  }
}
