import { assign } from '@/kernel/assign'
import type { WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { keepAnswer, lastAnswer } from '@/common/status/last_answers'
import { Controller } from '@/kernel/controller'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { askBriefly } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { onPlayerReset } from '@/session/session'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { ChannelForm } from './channel_form'
import { type DepositState, FiatDeposit, nameOf } from './deposit_state'

/** Loads the payment methods for fiat deposits, and the form of the chosen payment provider (`channel`). */
export class FiatMethods extends Controller {
  private readonly _newest = latest()

  constructor(
    private readonly _pages: WalletPages,
    private readonly _state: DepositState,
  ) {
    super()
  }

  override onInit() {
    onPlayerReset(this._newest.drop)
    this.watch(
      () => this._currency,
      () => {
        this._newest.drop()
        this._state.fiat = new FiatDeposit()
        void this.getFaitDepositList()
      },
    )
    this.watch(
      () => this._state.fiat.channel?.id,
      () => {
        const { fiat } = this._state
        const { channel, channelId } = fiat
        // Keep the player's entries while the chosen payment provider isn't offered, and when it is offered again.
        if (channel ? channel.id === fiat.begunFor : channelId !== null) return
        fiat.begunFor = channel?.id ?? null
        if (!fiat.fiatAmountController.isTouched) fiat.suggestAmount(channel?.rechargeOptions?.[0])
        void this.initDynamicState()
      },
    )
  }

  private get _currency() {
    return this._pages.state.currencies.deposit_fiat ?? ''
  }

  /** Loads the payment methods. A list that has loaded before stays on the screen meanwhile, and after an error. */
  async getFaitDepositList() {
    const { fiat } = this._state
    if (!this._currency) return
    const question = `ways to deposit ${this._currency}`
    const isKnown = fiat.hasFiatDepositList && !fiat.fiatDepositLoading
    if (!isKnown) {
      assign(fiat, { fiatDepositLoading: true, failure: null })
      // Shows the methods of the previous visit at once. The player can submit only after the new ones have loaded.
      this._offer(lastAnswer(question) ?? [])
    }
    const keep = keepAnswer(question)
    try {
      await this._newest(
        withRetries(() => WalletRepository.getRechargeConfig(this._currency)),
        (methods) => {
          keep(methods)
          const before = fiat.channel?.id
          this._offer(methods)
          fiat.fiatDepositLoading = false
          if (fiat.isAmountFixed && !fiat.quickAmount) fiat.fiatAmountController.clear()
          const isAsked = before !== undefined && !fiat.form.failure
          if (fiat.channel?.id === before && !fiat.form.isKnown && !isAsked) void this.initDynamicState()
        },
      )
    } catch (error) {
      if (isKnown) return logFailure(error)
      assign(fiat, { fiatDepositList: [], fiatDepositLoading: false, failure: error })
      this._pages.noticeFailure(error)
    }
  }

  private _offer(methods: WalletFaitSelBean[]) {
    const { fiat } = this._state
    const [suggested] = fiat.fiatDepositList
    fiat.fiatDepositList = methods
    const isOffered = fiat.method && (fiat.channel || fiat.channelId === null)
    // The first method is suggested. If it has gone since the last visit, the next one takes its place. If the player has
    // chosen a method that is no longer offered, he has to choose another one himself.
    const isSuggested = fiat.fiatDepositLoading && suggested && fiat.methodName === nameOf(suggested)
    if (methods[0] && (!fiat.methodName || (isSuggested && !isOffered))) fiat.suggestMethod(methods[0])
  }

  /** Empties the form, and loads the fields that the chosen payment provider asks for. */
  async initDynamicState() {
    const { fiat } = this._state
    fiat.form = new ChannelForm()
    if (!fiat.method) return
    // Remember this form: if the player chooses another payment provider meanwhile, `fiat.form` is a new one.
    const { form } = fiat
    try {
      const asked = await fetchForm(fiat.channel?.id ?? 0)
      if (asked) form.fill(asked)
      form.isKnown = true
    } catch (error) {
      form.failure = error
      if (form === fiat.form) this._pages.noticeFailure(error)
    }
  }
}

async function fetchForm(channel: Id) {
  // The player's last deposit is only used to prefill the form, so the form doesn't wait long for it.
  const lastDeposit = askBriefly(WalletRepository.getListPlayerDeposit(channel)).catch((error) => {
    logFailure(error)
    return null
  })
  const form = await withRetries(() => WalletRepository.getListRechargeBank(channel))
  if (form) form.lastDeposit = await lastDeposit
  return form
}
