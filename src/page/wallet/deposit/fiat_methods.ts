import { assign } from '@/kernel/assign'
import type { WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { keepAnswer, lastAnswer } from '@/common/status/last_answers'
import { Controller } from '@/kernel/controller'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { withRetries } from '@/network/with_retries'
import { onPlayerReset } from '@/session/session'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { ChannelForm } from './channel_form'
import { type DepositState, FiatDeposit } from './deposit_state'

/** The ways to pay in fiat money, and what the chosen one asks for. */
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
        // One that closes and opens again finds what the player has typed.
        if (channel ? channel.id === fiat.begunFor : channelId !== null) return
        fiat.begunFor = channel?.id ?? null
        fiat.selectQuickAmount(fiat.channel?.rechargeOptions?.[0])
        void this.initDynamicState()
      },
    )
  }

  private get _currency() {
    return this._pages.state.currencies.deposit_fiat ?? ''
  }

  /** What is there stays until the answer has come, and when none comes. */
  async getFaitDepositList() {
    const { fiat } = this._state
    if (!this._currency) return
    const question = `ways to deposit ${this._currency}`
    const isKnown = fiat.hasFiatDepositList && !fiat.fiatDepositLoading
    if (!isKnown) {
      assign(fiat, { fiatDepositLoading: true, failure: null })
      // Those of the last visit can be seen, but nothing can be sent yet.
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
    fiat.fiatDepositList = methods
    const isOffered = fiat.method && (fiat.channel || fiat.channelId === null)
    // Later on the choice is the player's, and he is told when it is gone.
    const isOpen = !fiat.methodName || (fiat.fiatDepositLoading && !isOffered)
    if (isOpen && methods[0]) fiat.selectMethod(methods[0])
  }

  /** Empties the form, and asks for that of the chosen channel. */
  async initDynamicState() {
    const { fiat } = this._state
    fiat.form = new ChannelForm()
    if (!fiat.method) return
    // A late answer fills a form that nobody sees any more.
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
  const lastDeposit = WalletRepository.getListPlayerDeposit(channel).catch((error) => {
    logFailure(error)
    return null
  })
  const form = await withRetries(() => WalletRepository.getListRechargeBank(channel))
  if (form) form.lastDeposit = await lastDeposit
  return form
}
