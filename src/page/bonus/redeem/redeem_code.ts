import { BonusRepository } from '@/api/bonus/bonus_repository'
import { codeLetters } from '@/common/inputs/code_letters'
import { State } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { oneAtATime } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { attempt } from '@/network/attempt'
import { session, watchPlace } from '@/session/session'
import { BonusDialog } from '../bonus_dialog'

/** The task type that marks redeemed bonus codes in the bonus records. */
const REDEEMED = 94

/** The field where the player types in a bonus code, and redeems it. */
export class RedeemCode extends State {
  readonly field = new TextField('', codeLetters)
  private readonly _oneAtATime = oneAtATime()

  get isBusy() {
    return this._oneAtATime.busy
  }

  submit = () => this._oneAtATime(() => this._submit())

  private async _submit() {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    const { text } = this.field
    if (!text) return
    const isStillHere = watchPlace()
    let paid: { amount: string; currency: string } | null = null
    await attempt({
      // The same for all codes: the records don't name the code, so only one may be open.
      key: 'redeem a code',
      send: async () => (paid = await BonusRepository.redeemCode(text)),
      async isDone(since) {
        if (paid) return true
        const record = await BonusRepository.paidSince(since, { taskType: REDEEMED })
        if (record) paid = { amount: record.bonus ?? '', currency: record.currency ?? '' }
        return !!record
      },
      looksAfterYes: true,
      onDone: () => {
        if (this.field.text === text) this.field.clear()
        this.field.blur()
        EventBusUtils.fire('coinMoneyRefresh')
        BonusDialog.congratulate(paid?.amount ?? '', paid?.currency ?? '', isStillHere)
      },
    })
  }
}
