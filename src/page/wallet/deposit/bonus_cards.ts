import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositBean, BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { isSure } from '@/common/dialogs/is_sure'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller, State } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { latest, shared } from '@/kernel/requests'
import { insist } from '@/network/insist'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { Application } from '@/session/application'
import { onPlayerReset, session, whileHere } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { bestRatio, extraValue, type Offer, ratioOf } from './bonus_offer'

/** What the player has chosen: a card by its id, none of them, or nothing yet. */
type Choice = Id | typeof WITHOUT | null
const WITHOUT = 'without'
const idOf = ({ taskPushId }: BonusDepositBean) => taskPushId ?? 0

/** The bonus that goes with a deposit; fiat and crypto deposits choose apart. */
export class BonusChoice extends State {
  detailList: BonusDepositBean[] = []
  chosen: Choice = null

  constructor(private readonly _takesFirst: boolean) {
    super()
  }

  /** The taken one. */
  get card(): BonusDepositBean | undefined {
    if (this.chosen === null && this._takesFirst) return this.detailList[0]
    return this.detailList.find((card) => idOf(card) === this.chosen)
  }
  get isWithout() {
    return this.chosen === WITHOUT
  }
}

const AGAIN = 3000

/** What the next coins bring. A server that marks no card may have forgotten that the player wants none. */
function heldIn({ detailList, withoutBonus }: BonusDepositDataBean, before: Choice): Choice {
  const marked = detailList.findLast(({ isSelect }) => isSelect)
  if (marked) return idOf(marked)
  return withoutBonus || before === WITHOUT ? WITHOUT : null
}

/** The bonuses that a deposit can be tied to. */
export class BonusCards extends Controller {
  readonly fiat = new BonusChoice(true)
  /** Coins bring what the server has been told. */
  readonly crypto = new BonusChoice(false)
  /** The offers have been told. Before that, no cards doesn't mean no bonus. */
  isKnown = false
  /** They were asked for, and did not come. */
  hasFailed = false

  private readonly _newest = latest()
  private _told: Choice = null
  private _asked = Promise.resolve()

  constructor(private readonly _pages: WalletPages) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this._tell.drop()
      Object.assign(this, { isKnown: false, hasFailed: false, _told: null })
      for (const choice of [this.fiat, this.crypto]) Object.assign(choice, { detailList: [], chosen: null })
    })
  }

  private get _isCrypto() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto
  }
  /** That of the page that shows. */
  get shown() {
    return this._isCrypto ? this.crypto : this.fiat
  }

  listRechargeTasks() {
    return (this._asked = this._ask())
  }

  private async _ask() {
    const told = this._told
    this.hasFailed = false
    try {
      await this._newest(
        insist(() => BonusRepository.listRechargeTasks(Application.languageCode())),
        (offers) => {
          for (const choice of [this.fiat, this.crypto]) choice.detailList = offers.detailList
          this._takeWish(offers)
          // An answer from before a tap knows nothing of it.
          const isCurrent = told === this._told && told === this.crypto.chosen
          if (isCurrent) this._told = this.crypto.chosen = heldIn(offers, told)
          this.isKnown = true
        },
      )
    } catch (error) {
      this.hasFailed = !this.isKnown
      throw error
    }
  }

  /** What the bonus centre was asked for is a choice like any other, and serves once. */
  private _takeWish({ detailList }: BonusDepositDataBean) {
    const wish = KxSharedPrefsUtil.getInt('bonus_taskId')
    if (!wish) return
    void KxSharedPrefsUtil.remove('bonus_taskId')
    const wanted = detailList.find(({ taskId }) => taskId === wish)
    if (wanted) this.fiat.chosen = idOf(wanted)
  }

  selectDepositActivityCard(card: BonusDepositBean) {
    this._choose(idOf(card))
  }

  /** The cards give way, and come back with the first one taken. */
  setWithoutBonus(without: boolean) {
    const [first] = this.shown.detailList
    this._choose(without || !first ? WITHOUT : idOf(first))
  }

  private _choose(choice: Choice) {
    this.shown.chosen = choice
    if (this._isCrypto) void this._tell()
  }

  /** The server doesn't know yet what the next coins are to bring. */
  get isTelling() {
    return this.crypto.chosen !== this._told
  }

  /** Coins come without an order that could name the bonus: the server is told at the tap, and only then. */
  private readonly _tell = shared(async () => {
    const hasLeft = whileHere()
    while (!hasLeft() && this._told !== this.crypto.chosen)
      try {
        const { chosen, isWithout } = this.crypto
        await BonusRepository.relateRechargeTask(isWithout ? '0' : String(chosen), session.user.id, isWithout)
        if (!hasLeft()) this._told = chosen
      } catch (error) {
        if (hasLeft()) return
        if (error instanceof NotSuccessException && error.isLost) {
          await new Promise<void>((done) => this.after(AGAIN, done))
          continue
        }
        this.crypto.chosen = this._told
        KxToastWidget.showError(kxErrorMessage(error))
        this.listRechargeTasks().catch(logFailure)
      }
  })

  /** The task of a fiat deposit, empty without one; `null` while nobody knows, or when the chosen one is gone. */
  getDepositTaskId(): string | null {
    const { card, chosen, isWithout } = this.fiat
    if (card) return String(card.taskPushId ?? '')
    return this.isKnown && (chosen === null || isWithout) ? '' : null
  }

  /** The same for an order, which waits for the offers. `null` when the player doesn't want it without a bonus. */
  async taskForOrder(): Promise<string | null> {
    const hasLeft = whileHere()
    const seen = this.isKnown && this.getDepositTaskId()
    await this._settled()
    if (hasLeft()) return null
    const task = this.getDepositTaskId()
    // The next card takes the place of one that has ended, but it isn't what he has agreed to.
    if (task !== null && (!seen || task === seen)) return task
    const isMeant = await isSure(this.isKnown ? 'wallet_bonus_gone' : 'wallet_bonus_unknown')
    if (!isMeant || hasLeft()) return null
    if (this.isKnown) this.fiat.chosen = WITHOUT
    return ''
  }

  private async _settled() {
    if (this.hasFailed) void this.listRechargeTasks()
    let asked
    // Whoever returns to the app meanwhile asks anew, and only the newest answer counts.
    do await (asked = this._asked).catch(logFailure)
    while (asked !== this._asked)
  }

  // What the fiat page promises

  /** A whole amount in the currency of the deposit; `null` while a rate is missing. */
  transToCurrency(currency: string, amount: Amount): number | null {
    const target = this._pages.state.currencies.deposit_fiat ?? ''
    if (currency === target) return Number(amount)
    const worth = this._pages.wallet.rates.exchange(currency, target, amount)
    return worth === null ? null : Math.trunc(Number(worth))
  }

  private get _offer(): Offer | null {
    const { card } = this.fiat
    if (!card || this.transToCurrency(card.rewardCurrency, 0) === null) return null
    const here = (amount: Amount | null) => this.transToCurrency(card.rewardCurrency, amount ?? '0')!
    return {
      taskType: card.taskType,
      rewardType: card.rules.rewardType,
      minDeposit: here(card.minDeposit),
      bonusLimit: here(card.bonusLimit),
      tiers: [
        ...card.rules.firstChargeRebateConfigList.map((tier) => ({
          min: here(tier.minRechargeAmount),
          max: here(tier.maxRechargeAmount),
          ratio: tier.bonusRatio ?? 0,
        })),
        ...card.rules.singleRechargeConfigList.map((step) => ({
          min: here(step.singleRechargeAmount),
          max: Infinity,
          ratio: step.bonusRatio ?? 0,
        })),
      ],
    }
  }

  /** The card's bonus on a deposit; `null` while nobody can tell. */
  getDepositActivityExtraValue(amount: number): number | null {
    if (!this.fiat.card) return 0
    return this._offer && extraValue(this._offer, amount)
  }

  /** The percentage that a quick amount shows. */
  getDepositActivityRatio(ratioText: string, amount: number): string {
    return this._offer ? ratioOf(this._offer, ratioText, amount) : ratioText
  }

  /** The best percentage that a method or a channel shows. */
  getDepositActivityRatioRange(ratioText: string, options: readonly KxRechargeBean[]): string {
    return this._offer ? bestRatio(this._offer, ratioText, options) : ratioText
  }
}
