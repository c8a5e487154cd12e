import { TaskType } from '@/api/bonus/task_rules'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import type { Layer } from '@/kernel/navigator'
import { serverNow } from '@/kernel/server_time'
import { depositFor } from '@/page/wallet/deposit/deposit_for'
import { onPlayerReset, watchPlayer } from '@/session/session'
import { BonusDialog, type LuckOffer } from '../bonus_dialog'
import { claimReward } from '../claims'

/** Offers to a player who has just lost: he gets a small amount now, or a larger one with a deposit. */
export class Offers extends Controller {
  /** The dialogs, by the reward's id. If the operator sends an offer twice, the second dialog replaces the first. */
  private readonly _dialogs = new Map<string, Layer>()

  override onInit() {
    onPlayerReset(() => {
      for (const dialog of this._dialogs.values()) dialog.close()
    })
  }

  show(offer: LuckOffer) {
    const { rewardDetailId: reward = '', freeBonus, rechargeBonus } = offer
    if (!(Number(freeBonus) > 0 || Number(rechargeBonus) > 0)) throw new TypeError('An offer without a bonus')
    this._dialogs.get(reward)?.close()
    const isSamePlayer = watchPlayer()
    const { layer } = BonusDialog.popLuckDialog(
      offer,
      () => this.after(500, () => void (!isSamePlayer() || this._claim(offer))),
      () => this._deposit(offer),
    )
    this._dialogs.set(reward, layer)
  }

  /**
   * Claims the small amount. If that fails or can't be sent, shows the offer again, unless the server no longer lists
   * the reward.
   */
  private async _claim(offer: LuckOffer) {
    const { id: taskId, freeBonus: bonus, currency = '', rewardDetailId = '', rewardEndTimeLong: end } = offer
    if (!bonus) return
    const isSamePlayer = watchPlayer()
    const reward = { taskType: TaskType.lossRescue, taskId, currency, bonus }
    const ending = await claimReward([rewardDetailId], reward)
    const isOpen =
      ending === 'failed'
        ? locator.find('BonusCenterController').isClaimable(rewardDetailId) !== false
        : ending === 'unsent'
    if (isOpen && isSamePlayer() && (end ?? 0) > serverNow()) this.show(offer)
  }

  private _deposit({ id }: LuckOffer) {
    if (id !== undefined) depositFor({ taskType: TaskType.lossRescue, taskId: id })
  }
}
