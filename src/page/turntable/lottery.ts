import { assign } from '@/kernel/assign'
import { type RewardConfigListModel, RewardType } from '@/api/turntable/free_spin_reward_config'
import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { FreeSpinData, type LotteryRecord } from '@/api/turntable/turntable_records'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { exactSum } from '@/common/amounts/exact_amounts'
import { money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { isAfter } from '@/kernel/server_time'
import { AnswerCode } from '@/network/answer_code'
import { dataFrom } from '@/network/call_api'
import { askBriefly, attempt } from '@/network/attempt'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { onPlayerReset, session } from '@/session/session'
import { showRoundIsOver } from './dialogs/result_dialogs'
import { showTurntableWinningOverlay } from './spin/turntable_winning_overlay'
import { spinsOf, winText } from './spin/win_text'
import type { TurntableController } from './turntable_controller'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The prize wheel must stop at the segment with this index. */
    freeSpinResult: number
    /** The prize wheel must turn back to its resting position. */
    freeSpinResultDismiss: NoData
  }
}

/** How long the server may take to list a win. If it lists none by then, the spin has won nothing. */
const RECORDED = 3500
/** How long a win is shown. */
const SHOWN = 3000

/** Spins the prize wheel: the server draws a result, the wheel turns to it, and the player gets the win. */
export class Lottery extends Controller {
  constructor(private readonly _wheel: TurntableController) {
    super()
  }

  override onInit() {
    onPlayerReset(() => this.end())
  }

  async freeSpinLottery() {
    const { state } = this._wheel
    // While `coinAmount` is set, the coins of the last win are still flying.
    if (state.isSpinning || state.coinAmount) return
    if (!state.turntableInfo.spinCount) {
      // The wheel moves from the tap on, and turns back if there is no spin.
      state.isSpinning = true
      if (!(await askBriefly(this._hasMore()))) return this.end()
      state.isSpinning = false
    }
    if (!(await this.draw())) return
    const { freeSpinData, isSpinning } = state
    // The wheel is no longer on screen, so it can't turn. The reload shows what the player has won.
    if (!isSpinning) return void this._wheel.freeSpinShowInfo()
    EventBusUtils.fire('freeSpinResult', (freeSpinData.level ?? 0) - 1)
  }

  /**
   * Reloads the number of spins, because a friend may have brought the player one. Resolves to whether he has a
   * spin. If not, he is told why.
   */
  private async _hasMore() {
    const { state } = this._wheel
    const { taskPushId } = state.turntableInfo
    try {
      if (!(await this._wheel.refresh())) return false
    } catch (error) {
      KxToastWidget.showError(kxErrorMessage(error))
      return false
    }
    const { hasTask, isReached, spinCount, taskPushId: now } = state.turntableInfo
    // `refresh()` has already told the player that there is no prize wheel now.
    if (!hasTask) return false
    if (now !== taskPushId) void showRoundIsOver()
    else if (!spinCount) KxToastWidget.showPrompt(isReached ? 'spins_enough' : 'freeSpin_Error')
    else return true
    return false
  }

  /** Uses a spin. Resolves to whether `freeSpinData` holds its result. The next spin is possible after `end()`. */
  async draw(): Promise<boolean> {
    const { state } = this._wheel
    const info = state.turntableInfo
    const { spinCount, taskPushId, times } = info
    // While `coinAmount` is set, the coins of the last win are still flying.
    if (state.isSpinning || state.coinAmount || spinCount < 1) return false
    assign(state, { isSpinning: true, animateAmount: true })
    let isDrawn = false
    let freeSpinData = new FreeSpinData()
    const find = this._resultFinder(info)
    await attempt({
      key: `spin ${taskPushId} ${times}`,
      async send() {
        const answer = await TurntableRepository.freeSpinLottery(String(taskPushId))
        freeSpinData = FreeSpinData.fromJson(dataFrom(answer))
      },
      async isDone(since) {
        const found = await find(since)
        if (found) freeSpinData = found
        return !!found
      },
      onDone: (isLate) => {
        if (isLate || this.isClosed) return this._showLateResult(freeSpinData)
        isDrawn = true
        state.freeSpinData = freeSpinData
        assign(state.turntableInfo, { spinCount: spinCount - 1, times: times + 1 })
      },
      onRefused: async (error) => {
        const isOutdated = error instanceof NotSuccessException && error.code === AnswerCode.noSpins
        if (!isOutdated || (await this._hasMore())) KxToastWidget.showError(kxErrorMessage(error))
      },
    })
    if (isDrawn || this.isClosed) return isDrawn
    this.end()
    void this._wheel.freeSpinShowInfo()
    void this._wheel.queryLotteryRecords()
    return false
  }

  /**
   * Returns a function that finds the result of a spin whose answer got lost. Won money appears in the player's amount,
   * and a little later in the list of wins. Won spins raise the number of spins that are left.
   */
  private _resultFinder(before: TurntableInfo) {
    const { taskPushId, taskConfigId, times, spinCount, bonusAmount } = before
    const { rewardConfigList } = before.freeSpinRewardConfigVO
    const { answer: wins } = this._wheel.state.lists.lotteryRecords
    const known = wins?.records?.map(({ utcTime }) => utcTime) ?? []
    let counted = Infinity
    return async (since: number): Promise<FreeSpinData | undefined> => {
      const isOwn = ({ playerId, utcTime }: LotteryRecord) =>
        playerId === session.user.id && !known.includes(utcTime) && isAfter(utcTime ?? 0, since)
      const now = await TurntableRepository.activity()
      if (now.taskPushId !== taskPushId || now.times <= times) return undefined
      counted = Math.min(counted, Date.now())
      const { records } = await TurntableRepository.queryLotteryRecords(taskPushId, taskConfigId)
      const win = records?.find(isOwn)
      const grown = money(now.bonusAmount).minus(money(bonusAmount))
      const spins = now.spinCount - spinCount + 1
      if (!win && !grown.gt(0) && spins <= 0 && Date.now() - counted < RECORDED) return undefined
      const [type, amount] = win
        ? [win.type, win.receiveAmount]
        : grown.gt(0)
          ? [RewardType.range, grown.toFixed(2)]
          : [spins > 0 ? RewardType.spins : RewardType.nothing, String(spins)]
      const like = rewardConfigList.filter((one) => one.type === type)
      const fits = (one: RewardConfigListModel) =>
        Number(amount) >= Number(one.amount) && Number(amount) <= Number(one.maxAmount)
      const { level = 1 } = like.find(fits) ?? like[0] ?? {}
      const easyStatus = now.easyStatus === 1 ? 1 : 0
      return new FreeSpinData({ type, amount, level, easyStatus })
    }
  }

  /** Shows a result that came too late for the wheel to turn to it, and reloads the wheel. */
  private _showLateResult(freeSpinData: FreeSpinData) {
    const { rewardCurrency } = this._wheel.state.turntableInfo
    if (navigator.top?.name === '/turntable') showTurntableWinningOverlay(freeSpinData, rewardCurrency)
    else KxToastWidget.showSuccess(winText(freeSpinData, rewardCurrency))
    if (!this.isClosed) void this._wheel.onReturn()
  }

  /** Called when the wheel has stopped: shows the result for a few seconds, and then gives the player his win. */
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
    this.end()
    if (type === RewardType.range) return this.collect(amount ?? '0')
    if (type === RewardType.spins) this._wheel.addCount(spinsOf(freeSpinData))
    if (freeSpinData.easyStatus === 1) this._offerEasyCashOut(freeSpinData)
    else void this._wheel.freeSpinShowInfo()
    void this._wheel.queryLotteryRecords()
  }

  end() {
    EventBusUtils.fire('freeSpinResultDismiss')
    this._wheel.state.isSpinning = false
  }

  /** Starts the animation in which coins fly to the player's amount. At its end, `coinAmount` is added. */
  collect(coinAmount: string) {
    assign(this._wheel.state, { coinAmount, animateAmount: true })
  }

  /** Called when the coins have reached the player's amount. */
  async turntableAllAnimationComplete() {
    const { state } = this._wheel
    // Remembers the result, because the next spin may replace it in `state` during the wait below.
    const { freeSpinData } = state
    const amount = exactSum(state.turntableInfo.myAmount, state.coinAmount)
    state.coinAmount = ''
    await this._wheel.changeMyAmount(amount)
    void this._wheel.queryLotteryRecords()
    this._offerEasyCashOut(freeSpinData)
  }

  /** Opens the dialog with free spins if the server has granted some with this result. */
  private _offerEasyCashOut(freeSpinData: FreeSpinData) {
    if (freeSpinData.easyStatus !== 1 || this._wheel.state.turntableInfo.isReached) return
    freeSpinData.easyStatus = 2
    this._wheel.showEasyCashOut()
  }
}
