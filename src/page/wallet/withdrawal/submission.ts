import type { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { ExchangeOrder, type WalletExchangeBean } from '@/api/wallet/withdraw_bean'
import { pointTo } from '@/common/form/point_to'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { navigator } from '@/kernel/navigator'
import type { Ending } from '@/network/attempt'
import { kxErrorMessage } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { watchPlayer, watchPlace } from '@/session/session'
import { tr } from '@/translation/message'
import { findUnidentified, identify } from '../identity_check'
import { askFirst, type Booked, payOut } from '../payout'
import { costsOf, dearerThan } from './costs'
import { orderOf, problemIn } from './order'
import {
  askCode,
  getNeedVerify,
  getVerifyType,
  isCodeWanted,
  isWrongCode,
  type Proof,
  renewContacts,
} from './verification'
import type { Withdrawal } from './withdrawal'
import { recordOf, WITHDRAWAL } from './withdrawal_record'

/** Returns the player's entries as a text, for comparing. Leaves out values that he hasn't entered himself. */
const entriesOf = (order: ExchangeOrder | null) =>
  writeJson(order && { ...order, amount: order.baseExchangeAmount ?? order.amount, historyAccount: null })

/** Handles a withdrawal from the tap on the button until the result is shown. */
export class Submission {
  constructor(private readonly _withdrawal: Withdrawal) {}

  /** Submits the form. Ignores further taps until this order and its dialogs are finished. */
  submit = () => this._withdrawal.submitOnce(() => this._submit())

  private async _submit() {
    const { isReady, state } = this._withdrawal
    if (!isReady || this._showProblem()) return
    const order = orderOf(this._withdrawal)
    if (!order) return KxToastWidget.showError('wallet_with_placehold_text1')
    state.dearer = []
    const isSamePlayer = watchPlayer()
    const ending = await this._send(order).catch((error): Ending => {
      if (isSamePlayer()) KxToastWidget.showError(kxErrorMessage(error))
      return 'failed'
    })
    // Reloads the limits and fees: the order may have failed because they have changed.
    if (ending !== 'done' && isSamePlayer()) this._withdrawal.renew()
  }

  /** Shows why the form can't be sent. Returns `false` if it can be sent. */
  private _showProblem(): boolean {
    const { block } = this._withdrawal.shown
    const problem = !block && problemIn(this._withdrawal)
    if (block) KxToastWidget.showWarning(block)
    if (problem) pointTo(problem)
    return !!block || !!problem
  }

  private async _send(entered: ExchangeOrder): Promise<Ending> {
    const { shown, state } = this._withdrawal
    const isStillHere = watchPlace()
    const checkOrder = this._watchTerms(entered, isStillHere)
    const currencies = [state.transfer?.coin_left ?? '', entered.currency!]
    const answers = await askFirst(WITHDRAWAL, () =>
      Promise.all([
        findUnidentified(currencies),
        withRetries(() => WalletRepository.checkExchangeBefore(shown.isCrypto ? '1' : '2')),
        renewContacts(),
        this._withdrawal.renewCosts(),
      ]),
    )
    if (!answers) return 'unsent'
    const [unidentified, asked, account] = answers
    if (!(await identify(unidentified, isStillHere))) return 'unsent'
    let order = checkOrder()
    if (!order) return 'unsent'
    const needsCode = getNeedVerify(asked, order, this._withdrawal.provenAccount)
    let codeType = needsCode ? getVerifyType(asked, account) : null
    for (let isSent = false; ;) {
      let proof: Proof | undefined = { source: '', code: '' }
      if (codeType) {
        // If the player has left the form, the order isn't sent: the code dialog would interrupt him elsewhere.
        if (!isStillHere()) return this._showLeft()
        proof = await askCode(codeType, account, { isSent })
        if (!proof) return 'unsent'
        order = checkOrder()
        if (!order) return 'unsent'
      }
      try {
        return await this._payOut(new ExchangeOrder(order), proof, isStillHere)
      } catch (error) {
        // The server may want a one-time code now, although it said before the order that none is needed.
        const isFirstRequest = !codeType && isCodeWanted(error)
        if (isFirstRequest) codeType = getVerifyType(asked, account)
        if (!codeType || !(isFirstRequest || isWrongCode(error))) throw error
        if (!isFirstRequest) KxToastWidget.showError(kxErrorMessage(error))
        isSent = !isFirstRequest
      }
    }
  }

  private _showLeft(): Ending {
    KxToastWidget.showWarning('order_left')
    return 'unsent'
  }

  /**
   * Remembers the current entries and costs. The returned function checks them again, and returns the order to send.
   * If the player has left or changed the form, or if a cost has risen, it shows a message and returns `null`.
   */
  private _watchTerms(entered: ExchangeOrder, isStillHere: () => boolean) {
    const { pages, state } = this._withdrawal
    const { currentPage } = pages.state
    const costs = costsOf(this._withdrawal)
    const isSamePlayer = watchPlayer()
    return () => {
      if (!isSamePlayer()) return null
      const order = orderOf(this._withdrawal)
      if (!pages.state.isOpen || pages.state.currentPage !== currentPage) this._showLeft()
      else if (entriesOf(order) !== entriesOf(entered)) KxToastWidget.showWarning('order_changed')
      else {
        state.dearer = dearerThan(costs, costsOf(this._withdrawal))
        if (!this._showProblem() && !state.dearer.length) return { ...entered, amount: order!.amount }
        // A player who is on another page can't see the form's warnings, so he gets a message.
        if (!isStillHere()) this._showLeft()
      }
      return null
    }
  }

  private _payOut(order: ExchangeOrder, proof: Proof, isStillHere: () => boolean) {
    let answer: WalletExchangeBean | undefined
    const send = async () => {
      answer = await WalletRepository.exchange(new ExchangeOrder({ ...order, ...proof }))
    }
    const onBooked = ({ isTold, row }: Booked<WithdrawalRecords>) => {
      this._withdrawal.state.hasWithdrawalInProgress = true
      const record = answer ?? row
      if (!isTold && record && isStillHere()) {
        const withdrawalRecords = recordOf(record, order)
        const details = () => import('../records/wallet_record_pop.vue')
        // Not dismissible: a player who is still tapping the button below would close the dialog unread.
        void navigator.dialog(details, { withdrawalRecords }, { dismissible: false })
      } else if (!isTold) KxToastWidget.showSuccess(`${WITHDRAWAL.titleOf(order)}: ${tr(WITHDRAWAL.success)}`)
      // Clears the form if it still holds this order, so that the player doesn't send it again by mistake.
      if (entriesOf(orderOf(this._withdrawal)) === entriesOf(order)) this._withdrawal.clearForm()
      else this._withdrawal.renew()
    }
    return payOut(WITHDRAWAL, { order, code: proof.code, send, onBooked })
  }
}
