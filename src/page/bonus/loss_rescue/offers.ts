import { TaskType } from '@/api/bonus/task_rules'
import { Controller } from '@/kernel/controller'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { onPlayerReset, whileHere } from '@/session/session'
import { BonusDialog, type LuckOffer } from '../bonus_dialog'
import { claimReward } from '../claims'

/** What the operator offers a player who has just lost: a small amount now, or a larger one with a deposit. */
export class Offers extends Controller {
  /** By the reward: the operator may send an offer twice. */
  private readonly _dialogs = new Map<string, Layer>()

  override onInit() {
    onPlayerReset(() => {
      for (const dialog of this._dialogs.values()) dialog.close()
    })
  }

  show(offer: LuckOffer) {
    const { rewardDetailId: reward = '' } = offer
    this._dialogs.get(reward)?.close()
    const hasLeft = whileHere()
    const { layer } = BonusDialog.popLuckDialog(
      offer,
      () => this.after(500, () => void (hasLeft() || this._claim(offer))),
      () => void this._deposit(offer),
    )
    this._dialogs.set(reward, layer)
  }

  /** What is refused still waits in the bonus centre. */
  private async _claim({ freeBonus: bonus, currency = '', rewardDetailId = '' }: LuckOffer) {
    if (bonus) await claimReward([rewardDetailId], { taskType: TaskType.lossRescue, currency, bonus })
  }

  private async _deposit({ id }: LuckOffer) {
    if (id === undefined) return
    await KxSharedPrefsUtil.setInt('bonus_taskId', id)
    navigator.toNamed('/wallet')
  }
}
