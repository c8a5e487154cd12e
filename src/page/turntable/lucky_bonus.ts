import { assign } from '@/kernel/assign'
import type { TurntableInfo } from '@/api/turntable/turntable_info'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { Decimal, money } from '@/common/amounts/money'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session, watchPlayer } from '@/session/session'
import type { TurntableController } from './turntable_controller'

const OTHER_BOXES = [0.98, 0.95, 0.92]
const UPLOADS = 3

/**
 * The first amount of an activity, which the player picks from four boxes. A guest's stays on the phone until he logs
 * in; then the server gets it.
 */
export class LuckyBonus extends Controller {
  private _dialog: Layer | undefined
  private _uploads = 0

  constructor(private readonly _wheel: TurntableController) {
    super()
  }

  override onClose() {
    this._dialog?.close()
  }

  /** After each load: offers the boxes to whom they are due. */
  async meet() {
    const { state } = this._wheel
    const info = state.turntableInfo
    const saved = savedFor(info)
    if (session.isLoggedIn) {
      const isDue = !info.times && info.spinCount > 0 && !!info.taskPushId
      if (!isDue) {
        if (saved) forget()
        this._withdraw()
      } else if (!saved) this.offer()
      else await this._upload(info, saved)
    } else if (saved) {
      state.luckyBonusTaken = true
      info.firstRandomAmount = saved
      info.getDiyData({ newAmount: saved })
      this._close()
    } else {
      this.getLuckyBonusData(info.firstRandomAmount)
      this.offer()
    }
  }

  /**
   * The server then tells whether the amount is the player's or still due. What got lost goes out again: it counts once.
   */
  private async _upload({ taskPushId }: TurntableInfo, amount: string) {
    this._wheel.state.isLoading = true
    this._uploads++
    const isTold = await TurntableRepository.firstRandom(taskPushId, amount).then(
      () => true,
      () => this._uploads >= UPLOADS,
    )
    if (isTold) forget()
    await this._wheel.freeSpinShowInfo({ isShowReloadUI: true })
  }

  getLuckyBonusData(luckyBonusAmount: string) {
    const luckyBonusOptions = OTHER_BOXES.map((share) =>
      money(luckyBonusAmount).times(share).toFixed(2, Decimal.ROUND_DOWN),
    )
    assign(this._wheel.state, { luckyBonusAmount, luckyBonusOptions })
  }

  /** Opens the boxes, or leaves them to the next tap on the wheel while the player is elsewhere. */
  offer() {
    if (this._dialog && navigator.layers.includes(this._dialog)) return
    this._wheel.state.luckyBonusTaken = false
    void KxSharedPrefsUtil.setBool('isCloseLuckyDialog', !this._wheel.isOnTop)
    if (!this._wheel.isOnTop) return
    this._dialog = navigator.dialog(
      () => import('./dialogs/lucky_bonus_dialog.vue'),
      {},
      { dismissible: false, mayGoBack: () => false },
    ).layer
  }

  get isWaiting() {
    return KxSharedPrefsUtil.getBool('isCloseLuckyDialog') === true
  }

  private _close() {
    void KxSharedPrefsUtil.setBool('isCloseLuckyDialog', false)
    this._dialog?.close()
  }

  /** Another phone of the player's has picked. The box that he has opened here stays until its coins fly. */
  private _withdraw() {
    const isOpen = !!this._dialog && navigator.layers.includes(this._dialog)
    if (isOpen && this._wheel.state.luckyBonusTaken) return
    this._close()
    if (!isOpen) return
    KxToastWidget.showPrompt('spins_first_taken')
    void this._wheel.queryLotteryRecords()
  }

  /** The player has picked a box; tells whether `luckyBonusAmount` is his now. */
  async choose(): Promise<boolean> {
    const { lottery, state } = this._wheel
    const { taskPushId, rewardCurrency } = state.turntableInfo
    if (session.isLoggedIn) {
      const isSamePlayer = watchPlayer()
      // Another phone may have picked meanwhile: then a spin would go for nothing.
      await this._wheel.freeSpinShowInfo()
      if (!isSamePlayer() || state.turntableInfo.times || !(await lottery.draw())) return false
      lottery.end()
      this.getLuckyBonusData(state.freeSpinData.amount ?? '0')
    } else {
      void KxSharedPrefsUtil.setString('firstRandomAmount', state.luckyBonusAmount)
      void KxSharedPrefsUtil.setString('firstRandomAmountId', String(taskPushId))
      void KxSharedPrefsUtil.setString('firstRandomCurrency', rewardCurrency)
    }
    assign(state, { showSpinCount: true, luckyBonusTaken: true })
    return true
  }

  /** The boxes have closed after a choice: their amount flies to the player's. */
  collect() {
    const { lottery, state } = this._wheel
    lottery.collect(state.luckyBonusAmount)
    // The first amount comes with a spin.
    if (session.isLoggedIn) state.turntableInfo.spinCount ||= 1
  }

  /** Closed without a choice: the next tap on the wheel opens the boxes again. */
  decline() {
    this._wheel.state.showSpinCount = false
    void KxSharedPrefsUtil.setBool('isCloseLuckyDialog', true)
  }
}

const forget = () => void KxSharedPrefsUtil.setString('firstRandomAmount', '')

/** What a guest has picked in this activity. */
function savedFor({ taskPushId, rewardCurrency }: TurntableInfo) {
  const [amount, task, currency] = ['firstRandomAmount', 'firstRandomAmountId', 'firstRandomCurrency'].map(
    (key) => KxSharedPrefsUtil.getString(key) ?? '',
  )
  return task === String(taskPushId) && currency && currency === rewardCurrency ? amount! : ''
}
