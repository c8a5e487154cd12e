import type { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { ExchangeOrder } from '@/api/wallet/withdraw_bean'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { navigator } from '@/kernel/navigator'
import { type Ending, named, place, type Unsent, type When } from '@/network/orders'
import { kxErrorMessage } from '@/network/response'
import { whileOnTop } from '@/session/session'
import type { CurrentPageEnum } from '../current_page'
import { checkKYC } from '../identity_check'
import type { Unfinished } from '../unfinished_orders'
import { accountOf } from './account_rows'
import { nameOf, recordOf, recordsLike } from './booked'
import type { Costs } from './costs'
import { orderOf, problemIn } from './order'
import { askCode, getNeedVerify, getVerifyType, isCodeWanted, isWrongCode, type Proof } from './verification'
import type { Withdrawal } from './withdrawal'

/** An exchange takes what is typed for it; what that becomes moves with the rates. */
const takenBy = ({ amount, baseExchangeAmount }: ExchangeOrder) => baseExchangeAmount ?? amount
/** What the player says in it; the rest follows from what was loaded last. */
const wordsOf = (order: ExchangeOrder | null) =>
  writeJson(order && { ...order, amount: takenBy(order), historyAccount: null })

/** What the player has agreed to, and where he was. */
interface Tap {
  order: ExchangeOrder
  costs: Costs['read']
  page: CurrentPageEnum
  isStillHere: () => boolean
}

interface Asked {
  /** The last code still counts. */
  isSent?: boolean
  /** The server has asked for a code, whatever was loaded last. */
  isWanted?: boolean
}

/** The road of a withdrawal, from the tap to the handled answer. */
export class Submission {
  constructor(private readonly _withdrawal: Withdrawal) {}

  /** One at a time, dialogs included. */
  submit = () => this._withdrawal.pages.order(() => this._submit())

  private async _submit() {
    const { isReady, state, costs, pages } = this._withdrawal
    if (!isReady || this._isBarred()) return
    const order = orderOf(this._withdrawal)
    if (!order) return KxToastWidget.showError('wallet_with_placehold_text1')
    state.dearer = []
    const page = pages.state.currentPage
    const ending = await this._place({ order, costs: costs.read, page, isStillHere: whileOnTop() })
    // What has been refused may rest on terms that have changed.
    if (ending !== 'done' && ending !== 'dropped') this._withdrawal.renew()
  }

  /** Shows the player what he has to change first, or what he can't. */
  private _isBarred() {
    const { block } = this._withdrawal.shown
    const problem = !block && problemIn(this._withdrawal)
    if (block) KxToastWidget.showWarning(block)
    if (problem) pointTo(problem)
    return !!block || !!problem
  }

  private _place(tap: Tap, asked: Asked = {}): Promise<Ending> {
    const { order, isStillHere } = tap
    const { currency, type, network } = order
    let proof: Proof | undefined
    return place({
      wish: ['withdraw', takenBy(order), currency, type ?? network, accountOf(order)].join(' '),
      name: () => nameOf(order),
      about: { withdrawal: order } satisfies Unfinished,
      repeats: 'booksAgain',
      prepare: async () => {
        const proven = await this._prove(tap, asked)
        if (typeof proven === 'string') return proven
        proof = proven
        return true
      },
      send: async () =>
        recordOf(await WalletRepository.exchange(new ExchangeOrder({ ...order, ...proof })), order),
      look: () => recordsLike(order),
      keyOf: ({ withdrawOrderNumber }) => withdrawOrderNumber,
      done: (record, when, trace) =>
        this._booked(order, record, when, { isStillHere, name: () => trace?.name ?? nameOf(order) }),
      refused: (error) => {
        // The server may know better than what was loaded last.
        if (!proof?.code && !asked.isWanted && isCodeWanted(error))
          return this._place(tap, { isWanted: true })
        KxToastWidget.showError(kxErrorMessage(error))
        if (proof?.code && isWrongCode(error)) return this._place(tap, { ...asked, isSent: true })
      },
    })
  }

  /** Nobody wants a withdrawal that he has left, that says something else by now, or that costs more than he has read. */
  private _changeSince({ order, costs, page, isStillHere }: Tap): Unsent | undefined {
    const { pages, state, costs: now } = this._withdrawal
    if (!pages.state.isOpen || pages.state.currentPage !== page) return 'order_left'
    const current = orderOf(this._withdrawal)
    if (wordsOf(current) !== wordsOf(order)) return 'order_changed'
    state.dearer = now.dearerThan(costs)
    // What the form says now, he doesn't read elsewhere.
    if (this._isBarred() || state.dearer.length) return isStillHere() ? 'declined' : 'order_left'
    order.amount = current!.amount
  }

  /** Who may not withdraw yet, or doesn't want to, proves nothing. */
  private async _prove(tap: Tap, { isSent = false, isWanted }: Asked): Promise<Proof | Unsent> {
    const { order, isStillHere } = tap
    const { shown, state } = this._withdrawal
    for (const currency of [state.transfer?.coin_left ?? '', order.currency!])
      if (!(await checkKYC(currency, isStillHere))) return 'declined'
    const [asked, account] = await Promise.all([
      WalletRepository.checkExchangeBefore(shown.isCrypto ? '1' : '2'),
      WalletRepository.accountInfo(),
      // Another phone may have used up what was free, or locked a bonus; rates move, and methods close.
      this._withdrawal.renewCosts(),
    ])
    const change = this._changeSince(tap)
    if (change) return change
    const isNeeded = isWanted || getNeedVerify(asked, order, this._withdrawal.provenAccount)
    const type = isNeeded && getVerifyType(asked, account)
    if (!type) return { source: '', code: '' }
    // Nobody types a code over what he does by then.
    if (!isStillHere()) return 'order_left'
    const to = accountOf(order)
    const unused = state.unused?.account === to ? state.unused?.proof : undefined
    const proof = unused ?? (await askCode(type, account, { isSent }))
    if (!proof) return 'declined'
    // While he typed it, a bonus may have been locked.
    if (!unused) await this._withdrawal.renewCosts()
    const news = this._changeSince(tap)
    // What doesn't leave now serves the next one.
    state.unused = news ? { proof, account: to } : null
    return news ?? proof
  }

  private _booked(
    order: ExchangeOrder,
    withdrawalRecords: WithdrawalRecords,
    when: When,
    { isStillHere, name }: { isStillHere: () => boolean; name: () => string },
  ) {
    // Nobody wants to read it in the middle of whatever he does by then.
    if (when === 'late' || (when === 'now' && !isStillHere()))
      KxToastWidget.showSuccess(named(name, 'wallet_sunbitted'))
    else if (when === 'now')
      void navigator.dialog(() => import('../records/wallet_record_pop.vue'), { withdrawalRecords })
    // Whenever that turns out: a form that still says the same would be sent once more.
    if (wordsOf(orderOf(this._withdrawal)) === wordsOf(order)) this._withdrawal.begin()
    else this._withdrawal.renew()
  }
}
