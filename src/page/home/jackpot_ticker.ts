/*
 * Shows a jackpot amount that alternates between a total loaded on request and amounts pushed by
 * the server. `queueJackpotPrice` converts each accepted push to the site's currency and appends
 * it to a queue; a repeating round takes one entry at a time from the front. Once the queue has
 * run dry after a push, the round loads the total again. Both paths write the same amount and
 * currency fields, so the display holds whichever was written last.
 */
import { HomeRepository } from '@/api/home/home_repository'
import { JackpotInfo } from '@/api/home/small_home_beans'
import { DecimalText } from '@/common/amounts/decimal_text'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { Application } from '@/session/application'
import { session } from '@/session/session'

/** The jackpot counter. It shows the total and, for some seconds each, the amounts that the server pushes. */
export class JackpotTicker extends Controller {
  readonly homeRepository = new HomeRepository()
  jackpotAmount = ''
  jackpotCurrency = ''
  jackpotLoaded = false
  /** Pushed amounts that have yet to be shown. */
  readonly jackpotPriceQueue: JackpotInfo[] = []

  private _appTitle = ''
  private _showsPushedJackpot = false
  private readonly _newestTotal = latest()

  override async onInit() {
    // Pushes that arrive during the first two seconds wait in the queue until the rounds begin.
    this.after(2000, () => this.every(5000, () => this._showJackpotPrice()))
    this._appTitle = await Application.getAppShowTitleName()
  }

  get jackpotTitle() {
    return `${session.site.platformName || this._appTitle} jackpot`.toUpperCase()
  }

  async getJackpotTotalAmount() {
    const total = this.homeRepository.getJackpotTotalAmount(session.site.areaCurrency ?? '')
    await this._newestTotal(total, ({ jackpotTotalAmount, currency }) => {
      // A pushed amount doesn't set this; only an answer with the total does.
      this.jackpotLoaded = true
      this.jackpotAmount = jackpotTotalAmount ?? ''
      this.jackpotCurrency = currency ?? ''
    })
  }

  /** Queues a pushed amount. While the app is in the background, amounts are ignored: the queue would only grow. */
  queueJackpotPrice(info: JackpotInfo) {
    const amount = info.remainReward ?? '0'
    if (!DecimalText.read(amount) || !Application.isAppInForeground()) return
    const site = session.site.areaCurrency ?? ''
    const wallet = locator.find('WalletController')
    const price = wallet.currencyAmountExchange(info.currency ?? '', site, 'home', amount)
    // Without a converted price there is no amount in the site's currency to show, so the push is
    // dropped.
    if (price === null) return
    this.jackpotPriceQueue.push(
      new JackpotInfo({ ...info, currency: site, remainReward: DecimalText.strict(price).toString() }),
    )
  }

  private _showJackpotPrice() {
    const next = this.jackpotPriceQueue.shift()
    if (next) {
      this.jackpotAmount = next.remainReward ?? ''
      this.jackpotCurrency = next.currency ?? ''
    } else if (this._showsPushedJackpot) this.getJackpotTotalAmount().catch(reportError)
    // Makes the total load once, not in every idle round. With a single push, one round shows it,
    // the next finds the queue empty and loads the total, and the one after does nothing.
    this._showsPushedJackpot = !!next
  }
}
