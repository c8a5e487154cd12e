import { amountText, money } from '@/common/amounts/money'
import { Controller } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { inWallet } from './exchange/conversion'
import type { Withdrawal } from './withdrawal'

interface Cost {
  /** What the player has chosen: another choice has another cost. */
  of: string
  /** More is worse. `null` while it isn't known. */
  is: string | null
}

/** By what the player reads when it has become dearer. */
export type CostName = 'order_fee_changed' | 'order_bonus_locked' | 'order_gets_less'
type Prices = ReadonlyMap<CostName, Cost>

/** All that a withdrawal costs besides its amount. Whatever is added here is told before it is paid. */
const COSTS: Record<CostName, (withdrawal: Withdrawal) => Cost> = {
  order_fee_changed: ({ shown }) => ({
    of: [shown.currency, shown.methodId, shown.network, shown.amountController.text].join(),
    is: inWallet(shown.withdrawFee, shown.isCrypto),
  }),
  order_bonus_locked: ({ payingCurrency, lockedBonus }) => ({ of: payingCurrency, is: lockedBonus }),
  order_gets_less: ({ state: { transfer } }) => ({
    of: transfer ? [transfer.coin_left, transfer.money_left, transfer.coin_right].join() : '',
    is: transfer && amountText(money(transfer.money_left).div(money(transfer.money_right))),
  }),
}
const costNames = Object.keys(COSTS) as CostName[]

/** Rates move all the time, and nobody wants to be kept waiting for that. */
export const isTrifle = (now: string, before: string) =>
  money(now).minus(money(before)).abs().lte(money(before).times('0.005'))

const isDearer = (now: string | null, before: string | null = null) =>
  now !== null && before !== null && money(now).gt(money(before)) && !isTrifle(now, before)

/** Until the player has read what has changed by itself. */
const READING = 3000
const isInView = () => navigator.top?.name === '/wallet' && !document.hidden

/** What a withdrawal costs, and what the player has read of it. */
export class Costs extends Controller {
  private readonly _read = new Map<CostName, Cost>()

  constructor(private readonly _withdrawal: Withdrawal) {
    super()
  }

  override onInit() {
    for (const name of costNames)
      this.watch(
        () => this._now(name),
        (now) => this._notice(name, now),
        { immediate: true },
      )
  }

  private _now(name: CostName) {
    return COSTS[name](this._withdrawal)
  }

  private _notice(name: CostName, { of, is }: Cost) {
    const read = this._read.get(name)
    if (read?.of !== of || read.is === null) this._read.set(name, { of, is })
    else if (read.is !== is)
      this.after(READING, () => {
        const now = this._now(name)
        if (isInView() && now.of === of && now.is === is) this._read.set(name, now)
      })
  }

  /** What he agrees to by a tap. */
  get read(): Prices {
    return new Map(this._read)
  }

  /** What has become dearer than he has agreed to. He is told, and so he has read it. */
  dearerThan(agreed: Prices): CostName[] {
    const dearer = costNames.filter((name) => isDearer(this._now(name).is, agreed.get(name)?.is))
    for (const name of dearer) this._read.set(name, this._now(name))
    return dearer
  }
}
