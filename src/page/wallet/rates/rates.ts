import type { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { exactExchange } from '@/common/amounts/exact_amounts'
import { Controller, State } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { insist } from '@/network/insist'

export class RatesState extends State {
  currencyRatioList: CurrencyRatioBean[] = []
}

/** What currencies are worth to each other. */
export class Rates extends Controller {
  readonly state = new RatesState()
  private readonly _newest = latest()

  override onInit() {
    const loadMissing = () => {
      if (!this.state.currencyRatioList.length) void this.getCurrencyRatioList()
    }
    EventBusUtils.listen({ network: loadMissing, 'app-onResume': loadMissing })
    loadMissing()
  }

  async getCurrencyRatioList() {
    try {
      await this._newest(
        import('@/api/wallet/wallet_repository').then((api) =>
          insist(() => api.WalletRepository.getCurrencyRatioList()),
        ),
        (rates) => (this.state.currencyRatioList = rates),
      )
    } catch (error) {
      logger.log(LogLevel.w, `No exchange rates: ${String(error)}`)
    }
  }

  private _rateOf(code: string) {
    return this.state.currencyRatioList.find(({ currency }) => currency === code)?.value ?? '0'
  }

  /** An amount in another currency, to 18 decimals; 0 while a rate is missing. */
  exchange(from: string, to: string, amount: Amount): string {
    return exactExchange(amount, this._rateOf(from), this._rateOf(to))
  }

  /** The same as a number. `tag` names the caller in the log. */
  currencyAmountExchange(from: string, to: string, tag: string, amount: Amount): number {
    const result = Number(this.exchange(from, to, amount))
    logger.logs(`${tag}: ${amount} ${from} = ${result} ${to}`)
    return result
  }
}
