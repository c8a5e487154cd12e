import type { WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { logger, LogLevel } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { onPlayerReset } from '@/session/session'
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
        this._state.fiat.selectQuickAmount(0)
        void this.initDynamicState()
      },
    )
  }

  private get _currency() {
    return this._pages.state.currencies.deposit_fiat ?? ''
  }

  /** What the player has chosen and typed stays, if it is still offered. */
  async getFaitDepositList() {
    const { fiat } = this._state
    if (!this._currency) return
    Object.assign(fiat, { fiatDepositLoading: true, fiatDepositFailed: false })
    try {
      await this._newest(WalletRepository.getRechargeConfig(this._currency), (fiatDepositList) => {
        const chosen = fiat.channel?.id
        const choice = placeOf(chosen, fiatDepositList)
        const fiatDepositFailed = !fiatDepositList.length
        Object.assign(fiat, { ...choice, fiatDepositList, fiatDepositFailed, fiatDepositLoading: false })
        if (fiat.channel?.id === chosen && !fiat.form.isKnown) void this.initDynamicState()
      })
    } catch (error) {
      Object.assign(fiat, { fiatDepositFailed: true, fiatDepositLoading: false })
      this._pages.noticeFailure(error)
    }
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

/** Where the channel lies in a new list; the first one stands in for one that has gone. */
function placeOf(id: Id | null | undefined, methods: readonly WalletFaitSelBean[]) {
  const fiatMethodIndex = methods.findIndex(({ list }) => list?.some((channel) => channel.id === id))
  if (fiatMethodIndex < 0) return { fiatMethodIndex: 0, fiatChannelIndex: 0 }
  const fiatChannelIndex = methods[fiatMethodIndex]!.list!.findIndex((channel) => channel.id === id)
  return { fiatMethodIndex, fiatChannelIndex }
}

async function fetchForm(channel: Id) {
  const form = await WalletRepository.getListRechargeBank(channel)
  if (form)
    form.lastDeposit = await WalletRepository.getListPlayerDeposit(channel).catch((error) => {
      logger.log(LogLevel.w, `Last deposit: ${String(error)}`)
      return null
    })
  return form
}
