import type { BonusDetailBean } from '@/api/bonus/bonus_detail_bean'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { codeLetters } from '@/common/inputs/code_letters'
import { State } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { single } from '@/kernel/requests'
import { isSince } from '@/kernel/server_time'
import { TextField } from '@/kernel/text_field'
import { place } from '@/network/orders'
import { session, whileOnTop } from '@/session/session'
import { BonusDialog } from '../bonus_dialog'

/** As the bonus record counts them. */
const REDEEMED = 94

/** Those whose end nobody knows. */
let open: { code: string; time: number }[] = []
/** A record doesn't name its code: it is that of the one which had gone out last. */
const codeOf = (booked = Infinity) => open.findLast(({ time }) => isSince(booked, time))?.code

/** By then its own record has been told from those that come later: they are another one's. */
const KNOWN = 10_000
const close = (ended: string) =>
  void setTimeout(() => (open = open.filter(({ code }) => code !== ended)), KNOWN)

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
    const isStillHere = whileOnTop()
    // Should the answer get lost, a newer record tells that the code has been paid.
    let isOut = false
    const look = async () => {
      const records = await BonusRepository.latestOf({ taskType: REDEEMED })
      return isOut ? records.filter(({ time }) => (codeOf(time) ?? text) === text) : records
    }
    const ending = await place<{ amount: string; currency: string }>({
      wish: `redeem ${text}`,
      repeats: 'once',
      async send(booked) {
        open.push({ code: text, time: Date.now() })
        isOut = true
        const paid = await BonusRepository.redeemCode(text)
        return paid ?? (await booked()) ?? amountOf()
      },
      look: async () => (await look()).map((one) => ({ ...one, result: amountOf(one.result) })),
      done: ({ amount, currency }) => {
        close(text)
        if (this.field.text === text) this.field.clear()
        this.field.blur()
        EventBusUtils.fire('coinMoneyRefresh')
        BonusDialog.congratulate(amount, currency, isStillHere)
      },
    })
    if (ending === 'refused') close(text)
  }
}

const amountOf = (record?: BonusDetailBean) => ({
  amount: record?.bonus ?? '',
  currency: record?.currency ?? '',
})
