import type { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { exactExchange } from '@/common/amounts/exact_amounts'
import { Controller, State } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel } from '@/kernel/logger'
import { shared } from '@/kernel/requests'
import { withRetries } from '@/network/with_retries'

export class RatesState extends State {
  currencyRatioList: CurrencyRatioBean[] = []
}

const PAUSE = 3000
const LONGEST_PAUSE = 10_000

/** Loads the exchange rates, and converts amounts with them. */
export class Rates extends Controller {
  readonly state = new RatesState()
  private _pause = PAUSE
  private _stopWaiting = () => {}

  override onInit() {
    const loadMissing = () => {
      if (!this.isKnown) void this.getCurrencyRatioList()
    }
    EventBusUtils.listen({ network: loadMissing, 'app-onResume': loadMissing })
    loadMissing()
  }

  get isKnown() {
    return this.state.currencyRatioList.length > 0
  }

  /** Reloads the rates. If that fails, the old rates stay. If there are none yet, it retries until it succeeds. */
  async getCurrencyRatioList() {
    try {
      await this.load()
    } catch (error) {
      logger.log(LogLevel.w, `No exchange rates: ${String(error)}`)
      if (this.isKnown) return
      this._stopWaiting()
      this._stopWaiting = this.after(this._pause, () => void this.getCurrencyRatioList())
      this._pause = Math.min(this._pause * 2, LONGEST_PAUSE)
    }
  }

  /** Loads the rates for a caller that needs them: unlike `getCurrencyRatioList()`, it rejects if that fails. */
  readonly load = shared(async () => {
    const { WalletRepository } = await import('@/api/wallet/wallet_repository')
    this.state.currencyRatioList = await withRetries(() => WalletRepository.getCurrencyRatioList())
  })

  private _rateOf(code: string) {
    return this.state.currencyRatioList.find(({ currency }) => currency === code)?.value ?? '0'
  }

  /** Converts an amount to another currency, precise to 18 decimals; returns `null` while a rate is missing. */
  exchange(from: string, to: string, amount: Amount): string | null {
    if (from && from.toUpperCase() === to.toUpperCase()) return exactExchange(amount, 1, 1)
    return exactExchange(amount, this._rateOf(from), this._rateOf(to))
  }

  /** Like `exchange()`, but returns a number. `tag` names the caller in the log. */
  currencyAmountExchange(from: string, to: string, tag: string, amount: Amount): number | null {
    const result = this.exchange(from, to, amount)
    logger.logs(`${tag}: ${amount} ${from} = ${result} ${to}`)
    return result === null ? null : Number(result)
  }
}
