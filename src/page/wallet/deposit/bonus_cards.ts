import { BonusRepository } from '@/api/bonus/bonus_repository'
import { type BonusDepositBean, BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import type { KxRechargeBean } from '@/api/wallet/deposit_bean'
import type { Amount } from '@/common/amounts/decimal_text'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller, State } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { kxErrorMessage } from '@/network/response'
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

  /** The taken one. */
  get card(): BonusDepositBean | undefined {
    return this.activitySelected ? this.bonusBean.detailList[this.selectedDepositIndex] : undefined
  }
}

/** The bonuses that a deposit can be tied to. */
export class BonusCards extends Controller {
  readonly fiat = new BonusChoice()
  readonly crypto = new BonusChoice()

  private readonly _newest = latest()
  private _bound = Promise.resolve()

  constructor(private readonly _pages: WalletPages) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      for (const choice of [this.fiat, this.crypto]) Object.assign(choice, new BonusChoice())
    })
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
      for (const choice of [this.fiat, this.crypto]) {
        const chosen = keepsChoice && choice.card?.taskId
        const at = bonusBean.detailList.findIndex(({ taskId }) => taskId === chosen)
        Object.assign(choice, {
          bonusBean,
          activitySelected: !keepsChoice || choice.activitySelected,
          selectedDepositIndex: at < 0 ? preselected(bonusBean, wanted, choice === this.crypto) : at,
        })
      }
    })
  }

  selectDepositActivityCard(index: number) {
    const { shown } = this
    const card = shown.bonusBean.detailList[index]
    if (!card || card === shown.card) return
    const before = {
      selectedDepositIndex: shown.selectedDepositIndex,
      activitySelected: shown.activitySelected,
    }
    Object.assign(shown, { selectedDepositIndex: index, activitySelected: true })
    // Coins come without an order that could name the bonus: the server must know it beforehand.
    if (this._isCrypto) this._bind(card, () => shown.card === card && Object.assign(shown, before))
  }

  /** The cards give way, and come back with the first one taken. */
  setWithoutBonus(without: boolean) {
    Object.assign(this.shown, { selectedDepositIndex: 0, activitySelected: !without })
  }

  /** One after the other, so that the last tap is what the server keeps. */
  private _bind(card: BonusDepositBean, undo: () => void) {
    const { withoutBonus } = this.crypto.bonusBean
    this._bound = this._bound.then(async () => {
      try {
        const { id } = session.user
        await BonusRepository.relateRechargeTask(String(card.taskPushId ?? 0), id, withoutBonus ?? false)
      } catch (error) {
        undo()
        KxToastWidget.showError(kxErrorMessage(error))
      }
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
