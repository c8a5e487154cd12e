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
import { nameOf, recordOf, recordsLike } from './booked'
import { orderOf, problemIn } from './order'
import { askCode, getNeedVerify, getVerifyType, isCodeWanted, isWrongCode, type Proof } from './verification'
import type { Withdrawal } from './withdrawal'

/** What the player says in it; the rest follows from what was loaded last. */
const wordsOf = (order: ExchangeOrder | null) => writeJson(order && { ...order, historyAccount: null })

/** What the player has agreed to, and where he was. */
interface Tap {
  order: ExchangeOrder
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
    const { isReady, shown } = this._withdrawal
    if (!isReady || shown.block) return
    const unread = this._takeUnread()
    if (unread) return KxToastWidget.showWarning(unread)
    const problem = problemIn(this._withdrawal)
    if (problem) return pointTo(problem)
    const order = orderOf(this._withdrawal)
    if (!order) return KxToastWidget.showError('wallet_with_placehold_text1')
    const page = this._withdrawal.pages.state.currentPage
    const ending = await this._place({ order, page, isStillHere: whileOnTop() })
    // What has been refused may rest on terms that have changed.
    if (ending !== 'done' && ending !== 'dropped') this._withdrawal.renew()
  }

  private _place(tap: Tap, asked: Asked = {}): Promise<Ending> {
    const { order, isStillHere } = tap
    const { currency, amount, withdrawAccount, type, network } = order
    let proof: Proof | undefined
    return place({
      wish: ['withdraw', amount, currency, type ?? network, withdrawAccount].join(' '),
      name: () => nameOf(order),
      about: { withdrawal: order } satisfies Unfinished,
      repeats: 'booksAgain',
      prepare: async () => {
        const proven = await this._prove(tap, asked)
        if (typeof proven === 'string') return proven
        proof = proven
        return this._changeSince(tap) ?? (await this._changeOfCosts(tap)) ?? true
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

  /** Nobody wants a withdrawal that he has left, or that says something else by now. */
  private _changeSince({ order, page }: Tap) {
    const { isOpen, currentPage } = this._withdrawal.pages.state
    if (!isOpen || currentPage !== page) return 'order_left'
    return wordsOf(orderOf(this._withdrawal)) === wordsOf(order) ? undefined : 'order_changed'
  }

  /** Another phone may have used up what was free, or locked a bonus; rates move, and methods close. */
  private async _changeOfCosts(tap: Tap) {
    await this._withdrawal.renewCosts()
    return this._changeSince(tap) ?? this._takeUnread()
  }

  /** One at a time, so that each is read. */
  private _takeUnread() {
    const { unread } = this._withdrawal.state
    const [first] = unread
    if (first) unread.delete(first)
    return first
  }

  /** Who may not withdraw yet, or doesn't want to, proves nothing. */
  private async _prove(tap: Tap, { isSent = false, isWanted }: Asked): Promise<Proof | Unsent> {
    const { order, isStillHere } = tap
    const { provenAccount, shown, state } = this._withdrawal
    for (const currency of [state.transfer?.coin_left ?? '', order.currency!])
      if (!(await checkKYC(currency, isStillHere))) return 'declined'
    const [asked, account] = await Promise.all([
      WalletRepository.checkExchangeBefore(shown.isCrypto ? '1' : '2'),
      WalletRepository.accountInfo(),
    ])
    const isNeeded = isWanted || getNeedVerify(asked, order.withdrawAccount!, provenAccount)
    const type = isNeeded && getVerifyType(asked, account)
    if (!type) return { source: '', code: '' }
    // Nobody types a code for what he no longer wants, nor over what he does by then.
    const change = this._changeSince(tap) ?? (isStillHere() ? undefined : 'order_left')
    return change ?? (await askCode(type, account, { isSent })) ?? 'declined'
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
