import { BonusRepository } from '@/api/bonus/bonus_repository'
import { codeLetters } from '@/common/inputs/code_letters'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { State } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { BonusDialog } from '../bonus_dialog'

/** As the bonus record counts them. */
const REDEEMED = 94

const latestRedeemed = async () =>
  (await BonusRepository.getBonusList({ current: 1, size: 20 })).find(({ taskType }) => taskType === REDEEMED)

/** A code that the player types in, and what it brings. */
export class RedeemCode extends State {
  readonly field = new TextField('', codeLetters)
  private readonly _oneAtATime = single()

  get isBusy() {
    return this._oneAtATime.busy
  }

  submit = () => this._oneAtATime(() => this._submit())

  private async _submit() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    const { text } = this.field
    if (!text) return
    const hasLeft = whileHere()
    try {
      const paid = await redeem(text, hasLeft)
      if (hasLeft() || !paid) return
      this.field.clear()
      this.field.blur()
      EventBusUtils.fire('coinMoneyRefresh')
      void BonusDialog.getBonusDialog(paid.amount, paid.currency)
    } catch (error) {
      if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    }
  }
}

async function redeem(code: string, hasLeft: () => boolean) {
  // Should the answer get lost, a newer record tells that the code has been paid.
  // Without a look at the older ones (`null`) only a paid code has one.
  const before = await latestRedeemed().catch(() => null)
  if (hasLeft()) return null
  const find = async (isPaid = false) => {
    const now = await latestRedeemed()
    const isNew = now?.taskPushId !== before?.taskPushId || now?.createTime !== before?.createTime
    return now && (before === null ? isPaid : isNew)
      ? { amount: now.bonus ?? '', currency: now.currency ?? '' }
      : null
  }
  return outcomeOf(async () => (await BonusRepository.redeemCode(code)) ?? (await find(true)), find)
}
