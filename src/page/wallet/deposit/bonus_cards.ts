import { BonusRepository } from '@/api/bonus/bonus_repository'
import { type BonusDepositBean, BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller, State } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest, shared } from '@/kernel/requests'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { Application } from '@/session/application'
import { onPlayerReset, session } from '@/session/session'
import { CurrentPageEnum } from '../current_page'
import type { WalletPages } from '../wallet_pages'
import { bestRatio, extraValue, type Offer, ratioOf } from './bonus_offer'

/** The bonus that goes with a deposit; fiat and crypto deposits choose apart. */
export class BonusChoice extends State {
  bonusBean = new BonusDepositDataBean()
  selectedDepositIndex = 0
  /** Off: the player deposits without a bonus. */
  activitySelected = true
  /** Counts what has changed without the player: new offers, and choices that the server did not take. */
  changes = 0

  /** The taken one. */
  get card(): BonusDepositBean | undefined {
    return this.activitySelected ? this.bonusBean.detailList[this.selectedDepositIndex] : undefined
  }
}

const idOf = (card?: BonusDepositBean) => String(card?.taskPushId ?? '')
const AGAIN = 3000

/** The bonuses that a deposit can be tied to. */
export class BonusCards extends Controller {
  readonly fiat = new BonusChoice()
  readonly crypto = new BonusChoice()

  private readonly _newest = latest()
  /** The card that the server gives with coins; empty for none, `null` while an answer is missing. */
  private _tied: string | null = ''

  constructor(private readonly _pages: WalletPages) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this._tied = ''
      for (const choice of [this.fiat, this.crypto]) Object.assign(choice, new BonusChoice())
    })
    this.watch(
      () => this._isCrypto && [this.crypto.bonusBean, this.crypto.card],
      (isShown) => isShown && void this._tie(),
    )
  }

  private get _isCrypto() {
    return this._pages.state.currentPage === CurrentPageEnum.deposit_crypto
  }
  /** That of the page that shows. */
  get shown() {
    return this._isCrypto ? this.crypto : this.fiat
  }

  /** Begins with a choice of its own, unless that of the player is to be kept. */
  async listRechargeTasks({ keepsChoice = false } = {}) {
    await this._newest(BonusRepository.listRechargeTasks(Application.languageCode()), (bonusBean) => {
      const wanted = KxSharedPrefsUtil.getInt('bonus_taskId') ?? 0
      const withoutCoinBonus = KxSharedPrefsUtil.getString('withoutCoinBonus') === String(session.user.id)
      this._tied = idOf(bonusBean.detailList.findLast(({ isSelect }) => isSelect))
      for (const choice of [this.fiat, this.crypto]) {
        const isCrypto = choice === this.crypto
        const chosen = keepsChoice && choice.card?.taskId
        const at = bonusBean.detailList.findIndex(({ taskId }) => taskId === chosen)
        Object.assign(choice, {
          bonusBean,
          activitySelected: keepsChoice ? choice.activitySelected : !(isCrypto && withoutCoinBonus),
          selectedDepositIndex: at < 0 ? preselected(bonusBean, wanted, isCrypto) : at,
          changes: choice.changes + 1,
        })
      }
    })
  }

  selectDepositActivityCard(index: number) {
    if (this.shown.bonusBean.detailList[index])
      Object.assign(this.shown, { selectedDepositIndex: index, activitySelected: true })
  }

  /** The cards give way, and come back with the first one taken. */
  setWithoutBonus(without: boolean) {
    Object.assign(this.shown, { selectedDepositIndex: 0, activitySelected: !without })
  }

  // Coins come without an order that could name the bonus: the server must know the framed card beforehand.

  private readonly _tie = shared(async () => {
    while (this._isCrypto && idOf(this.crypto.card) !== this._tied) await this._tieFramed()
  })

  private async _tieFramed() {
    const { card } = this.crypto
    const { id, token } = session.user
    const hasLeft = () => session.user.token !== token
    try {
      await BonusRepository.relateRechargeTask(idOf(card) || '0', id, !card)
      if (hasLeft()) return
      this._tied = idOf(card)
      // Coins can take hours: the next opening must not tie another card.
      if (card) void KxSharedPrefsUtil.setInt('bonus_taskId', Number(card.taskId ?? 0))
      void KxSharedPrefsUtil.setString('withoutCoinBonus', card ? '' : String(id))
    } catch (error) {
      if (hasLeft()) return
      if (error instanceof NotSuccessException && error.isLost) {
        this._tied = null
        return new Promise<void>((done) => this.after(AGAIN, done))
      }
      this._showTied()
      KxToastWidget.showError(kxErrorMessage(error))
    }
  }

  /** The server did not take the choice. */
  private _showTied() {
    const { crypto } = this
    const at = crypto.bonusBean.detailList.findIndex((card) => idOf(card) === this._tied)
    this._tied = at < 0 ? '' : this._tied
    Object.assign(crypto, {
      selectedDepositIndex: Math.max(0, at),
      activitySelected: at >= 0,
      changes: crypto.changes + 1,
    })
  }

  /** The task that a fiat deposit is sent with; empty without one. */
  getDepositTaskId(): string {
    return String(this.fiat.card?.taskPushId ?? '')
  }

  // What the fiat page promises

  /** A whole amount in the currency of the deposit. */
  transToCurrency(currency: string, amount: Amount): number {
    const target = this._pages.state.currencies.deposit_fiat ?? ''
    return currency === target
      ? Number(amount)
      : Math.trunc(Number(this._pages.wallet.rates.exchange(currency, target, amount)))
  }

  private get _offer(): Offer | null {
    const { card } = this.fiat
    if (!card) return null
    const here = (amount: Amount | null) => this.transToCurrency(card.rewardCurrency, amount ?? '0')
    return {
      taskType: card.taskType,
      rewardType: card.rules.rewardType,
      minDeposit: here(card.minDeposit),
      bonusLimit: here(card.bonusLimit),
      tiers: card.rules.firstChargeRebateConfigList.map((tier) => ({
        min: here(tier.minRechargeAmount),
        max: here(tier.maxRechargeAmount),
        ratio: tier.bonusRatio ?? 0,
      })),
    }
  }

  /** The card's bonus on a deposit. */
  getDepositActivityExtraValue(amount: number): number {
    return this._offer ? extraValue(this._offer, amount) : 0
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

/** What the bonus centre asked for; on the crypto page else what the server has tied already. */
function preselected({ detailList, withoutBonus }: BonusDepositDataBean, wanted: number, isCrypto: boolean) {
  if (withoutBonus !== false) return 0
  const asked = detailList.findIndex(({ taskId }) => taskId === wanted)
  const tied = isCrypto ? detailList.findLastIndex(({ isSelect }) => isSelect) : -1
  return Math.max(0, asked < 0 ? tied : asked)
}
