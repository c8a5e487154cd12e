import type { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { ExchangeOrder } from '@/api/wallet/withdraw_bean'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { navigator } from '@/kernel/navigator'
import { type Ending, named, place, type When } from '@/network/orders'
import { kxErrorMessage } from '@/network/response'
import { whileHere } from '@/session/session'
import type { CurrentPageEnum } from '../current_page'
import { checkKYC } from '../identity_check'
import type { Unfinished } from '../unfinished_orders'
import { nameOf, recordOf, recordsLike } from './booked'
import { orderOf, problemIn } from './order'
import { fetchCosts } from './terms'
import { askCode, getNeedVerify, getVerifyType, isCodeWanted, isWrongCode, type Proof } from './verification'
import type { Withdrawal } from './withdrawal'

/** What the player says in it; the rest follows from what was loaded last. */
const wordsOf = (order: ExchangeOrder | null) => writeJson(order && { ...order, historyAccount: null })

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
    const problem = problemIn(this._withdrawal)
    if (problem) return pointTo(problem)
    const unread = this._takeUnread()
    if (unread) return KxToastWidget.showWarning(unread)
    const order = orderOf(this._withdrawal)
    if (!order) return KxToastWidget.showError('wallet_with_placehold_text1')
    const ending = await this._place(order)
    // What has been refused may rest on terms that have changed.
    if (ending !== 'done' && ending !== 'dropped') this._withdrawal.renew()
  }

  private _place(order: ExchangeOrder, asked: Asked = {}): Promise<Ending> {
    const { currency, amount, withdrawAccount, type, network } = order
    let proof: Proof | undefined
    const page = this._withdrawal.pages.state.currentPage
    return place({
      wish: ['withdraw', amount, currency, type ?? network, withdrawAccount].join(' '),
      name: () => nameOf(order),
      about: { withdrawal: order } satisfies Unfinished,
      repeats: 'booksAgain',
      prepare: async () => {
        proof = await this._prove(order, asked)
        if (!proof) return 'declined'
        return this._changeSince(order, page) ?? (await this._changeOfCosts(order, page)) ?? true
      },
      send: async () =>
        recordOf(await WalletRepository.exchange(new ExchangeOrder({ ...order, ...proof })), order),
      look: () => recordsLike(order),
      keyOf: ({ withdrawOrderNumber }) => withdrawOrderNumber,
      done: (record, when) => this._booked(order, record, when),
      refused: (error) => {
        // The server may know better than what was loaded last.
        if (!proof?.code && !asked.isWanted && isCodeWanted(error))
          return this._place(order, { isWanted: true })
        KxToastWidget.showError(kxErrorMessage(error))
        if (proof?.code && isWrongCode(error)) return this._place(order, { ...asked, isSent: true })
      },
    })
  }

  /** Nobody wants a withdrawal that he has left, or that says something else by now. */
  private _changeSince(order: ExchangeOrder, page: CurrentPageEnum) {
    const { isOpen, currentPage } = this._withdrawal.pages.state
    if (!isOpen || currentPage !== page) return 'order_left'
    return wordsOf(orderOf(this._withdrawal)) === wordsOf(order) ? undefined : 'order_changed'
  }

  /** Another phone may have used up what was free, and methods close. */
  private async _changeOfCosts(order: ExchangeOrder, page: CurrentPageEnum) {
    const costs = await fetchCosts(this._withdrawal.shown)
    const change = this._changeSince(order, page)
    if (change) return change
    this._withdrawal.takeTerms(costs)
    return this._changeSince(order, page) ?? this._takeUnread()
  }

  private _takeUnread() {
    const { state } = this._withdrawal
    const { unread } = state
    state.unread = null
    return unread
  }

  /** Who may not withdraw yet, or doesn't want to, proves nothing. */
  private async _prove(
    order: ExchangeOrder,
    { isSent = false, isWanted }: Asked,
  ): Promise<Proof | undefined> {
    const hasLeft = whileHere()
    const { provenAccount, shown, state } = this._withdrawal
    for (const currency of [state.transfer?.coin_left ?? '', order.currency!])
      if (!(await checkKYC(currency))) return undefined
    const [asked, account] = await Promise.all([
      WalletRepository.checkExchangeBefore(shown.isCrypto ? '1' : '2'),
      WalletRepository.accountInfo(),
    ])
    if (hasLeft()) return undefined
    state.checkExchangeBeforeBean = asked
    const isNeeded = isWanted || getNeedVerify(asked, order.withdrawAccount!, provenAccount)
    const type = isNeeded && getVerifyType(asked, account)
    return type ? askCode(type, account, { isSent }) : { source: '', code: '' }
  }

  private _booked(order: ExchangeOrder, withdrawalRecords: WithdrawalRecords, when: When) {
    if (when === 'before') KxToastWidget.showPrompt('wallet_gift_arrived')
    // Nobody wants to read it in the middle of a game that was opened meanwhile.
    else if (navigator.page?.name !== '/wallet')
      KxToastWidget.showSuccess(named(() => nameOf(order), 'wallet_sunbitted'))
    else void navigator.dialog(() => import('../records/wallet_record_pop.vue'), { withdrawalRecords })
    // Whenever that turns out: a form that still says the same would be sent once more.
    if (wordsOf(orderOf(this._withdrawal)) === wordsOf(order)) this._withdrawal.begin()
    else this._withdrawal.renew()
  }
}
