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
 * The player's first amount in a round of the prize wheel, which he picks from four boxes. If he is a guest, the phone
 * stores the amount, and sends it to the server after the login.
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

  /** Called after each load of the wheel. A player without a first amount in this round may pick it from four boxes. */
  async offerIfDue() {
    const { state } = this._wheel
    const info = state.turntableInfo
    const saved = savedFor(info)
    if (session.isLoggedIn) {
      const isDue = !info.times && info.spinCount > 0 && !!info.taskPushId
      if (!isDue) {
        if (saved) forgetAmount()
        this._closeOffer()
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
   * Sends the amount that the player picked as a guest, and reloads the wheel. A failed request is repeated after the
   * reload; the server counts the amount only once.
   */
  private async _upload({ taskPushId }: TurntableInfo, amount: string) {
    this._wheel.state.isLoading = true
    this._uploads++
    const isFinished = await TurntableRepository.firstRandom(taskPushId, amount).then(
      () => true,
      () => this._uploads >= UPLOADS,
    )
    if (isFinished) forgetAmount()
    await this._wheel.freeSpinShowInfo({ isShowReloadUI: true })
  }

  getLuckyBonusData(luckyBonusAmount: string) {
    const luckyBonusOptions = OTHER_BOXES.map((share) =>
      money(luckyBonusAmount).times(share).toFixed(2, Decimal.ROUND_DOWN),
    )
    assign(this._wheel.state, { luckyBonusAmount, luckyBonusOptions })
  }

  /** Opens the dialog with the four boxes. If another page covers the wheel, the next tap on the wheel opens it. */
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

  /**
   * Closes the dialog with the four boxes, because the player has picked a box on another phone. If he has picked one
   * in this dialog, it stays open, so that he sees the amount.
   */
  private _closeOffer() {
    const isOpen = !!this._dialog && navigator.layers.includes(this._dialog)
    if (isOpen && this._wheel.state.luckyBonusTaken) return
    this._close()
    if (!isOpen) return
    KxToastWidget.showPrompt('spins_first_taken')
    void this._wheel.queryLotteryRecords()
  }

  /** Called when the player has picked one of the four boxes. Resolves to whether he gets `luckyBonusAmount`. */
  async choose(): Promise<boolean> {
    const { lottery, state } = this._wheel
    const { taskPushId, rewardCurrency } = state.turntableInfo
    if (session.isLoggedIn) {
      const isSamePlayer = watchPlayer()
      // Reloads first: if the player has already picked a box on another phone, a second one would waste a spin.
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

  /** Called when the dialog closes after a choice: adds the amount from the chosen box to the player's amount. */
  collect() {
    const { lottery, state } = this._wheel
    lottery.collect(state.luckyBonusAmount)
    // The player also gets a spin with his first amount.
    if (session.isLoggedIn) state.turntableInfo.spinCount ||= 1
  }

  /** Called when the dialog with the boxes closes without a choice. The next tap on the wheel opens it again. */
  decline() {
    this._wheel.state.showSpinCount = false
    void KxSharedPrefsUtil.setBool('isCloseLuckyDialog', true)
  }
}

const forgetAmount = () => void KxSharedPrefsUtil.setString('firstRandomAmount', '')

/** The amount that the player has picked as a guest in this round; empty if there is none. */
function savedFor({ taskPushId, rewardCurrency }: TurntableInfo) {
  const [amount, task, currency] = ['firstRandomAmount', 'firstRandomAmountId', 'firstRandomCurrency'].map(
    (key) => KxSharedPrefsUtil.getString(key) ?? '',
  )
  return task === String(taskPushId) && currency && currency === rewardCurrency ? amount! : ''
}
