import type { WithdrawalRecords } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { ExchangeOrder } from '@/api/wallet/withdraw_bean'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { writeJson } from '@/kernel/json'
import { navigator } from '@/kernel/navigator'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage, NetworkErrorType, NotSuccessException } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { pointTo } from '@/common/form/point_to'
import { checkKYC } from '../identity_check'
import { findBooked, recordOf } from './booked'
import { orderOf, problemIn } from './order'
import { askCode, getNeedVerify, getVerifyType, isCodeWanted, isWrongCode, type Proof } from './verification'
import type { Withdrawal } from './withdrawal'

/** What the player says in it; the rest follows from what was loaded last. */
const wordsOf = (order: ExchangeOrder | null) => writeJson(order && { ...order, historyAccount: null })

/** The road of a withdrawal, from the tap to the handled answer. */
export class Submission {
  /** The orders that the player has been told of. */
  private readonly _told = new Set<string | null>()

  constructor(private readonly _withdrawal: Withdrawal) {}

  /** One at a time, dialogs included. */
  submit = () => this._withdrawal.pages.order(() => this._submit())

  private async _submit() {
    const { pages, state } = this._withdrawal
    const hasLeft = whileHere()
    const hasLine = await KxMonitorNetwor.isNetwork()
    if (hasLeft()) return
    if (!hasLine) return pages.noticeFailure(NetworkErrorType.networkError.toException())
    const { isReady, shown } = this._withdrawal
    if (!isReady || shown.block) return
    const problem = problemIn(this._withdrawal)
    if (problem) return pointTo(problem)
    const order = orderOf(this._withdrawal)
    if (!order) return KxToastWidget.showError('wallet_with_placehold_text1')

    try {
      for (const currency of [state.transfer?.coin_left ?? '', order.currency!])
        if (!(await checkKYC(currency))) return
      await this._order(order, hasLeft)
    } catch (error) {
      if (!hasLeft()) KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  /** What the player has changed or left since the tap is not sent. */
  private async _order(
    order: ExchangeOrder,
    hasLeft: () => boolean,
    { isSent = false, isWanted = false } = {},
  ): Promise<void> {
    const proof = await this._prove(order, hasLeft, { isSent, isWanted })
    if (!proof || hasLeft() || wordsOf(orderOf(this._withdrawal)) !== wordsOf(order)) return
    try {
      await this._send(new ExchangeOrder({ ...order, ...proof }))
    } catch (error) {
      if (hasLeft()) throw error
      // The server may know better than what was loaded last.
      if (!proof.code && !isWanted && isCodeWanted(error))
        return this._order(order, hasLeft, { isWanted: true })
      if (!proof.code || !isWrongCode(error)) throw error
      KxToastWidget.showError(kxErrorMessage(error))
      await this._order(order, hasLeft, { isSent: true, isWanted })
    }
  }

  private async _prove(
    order: ExchangeOrder,
    hasLeft: () => boolean,
    { isSent, isWanted }: { isSent: boolean; isWanted: boolean },
  ): Promise<Proof | undefined> {
    const { provenAccount, shown, state } = this._withdrawal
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

  /** Fails only when the server has said no. */
  private async _send(order: ExchangeOrder) {
    const sent = Date.now()
    const { token } = session.user
    let isUnknown = false
    const tellWhereToLook = () => {
      if (!isUnknown && session.user.token === token) KxToastWidget.showPrompt('wallet_with_recordTip')
      isUnknown = true
    }
    try {
      const record = await outcomeOf(
        async () => recordOf(await WalletRepository.exchange(order), order),
        () =>
          findBooked(order, sent, this._told).catch((error) => {
            // It can take long until there is a line again.
            if (error.isLost) tellWhereToLook()
            throw error
          }),
      )
      if (session.user.token === token) this._booked(record)
    } catch (error) {
      if (error instanceof NotSuccessException && error.code > 0) throw error
      tellWhereToLook()
      this._withdrawal.renew()
    }
  }

  private _booked(withdrawalRecords: WithdrawalRecords) {
    const { withdrawOrderNumber } = withdrawalRecords
    // The server took the order for a repeat of one that is booked already.
    if (withdrawOrderNumber && this._told.has(withdrawOrderNumber)) {
      KxToastWidget.showPrompt('wallet_with_recordTip')
      return this._withdrawal.renew()
    }
    this._told.add(withdrawOrderNumber)
    void navigator.dialog(() => import('../records/wallet_record_pop.vue'), { withdrawalRecords })
    this._withdrawal.begin()
  }
}
