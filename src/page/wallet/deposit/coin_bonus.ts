import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositBean, BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { withRetries } from '@/network/with_retries'
import { session, watchPlayer } from '@/session/session'
import { BonusChoice, type Choice, idOf, WITHOUT } from './bonus_choice'

/**
 * The player's choice of a bonus for crypto deposits. He sends coins without placing an order in the app first, so
 * each choice is saved on the server at once.
 */
export class CoinBonus extends BonusChoice {
  /** The choice that the server has confirmed. */
  private _saved: Choice = null
  /** Resolves when the previous choice is saved. Each choice waits for this, so that they are saved in order. */
  private _saving = Promise.resolve()
  /** Counts the player's choices. Shows whether he has chosen again since a list of bonuses was requested. */
  choices = 0

  constructor(isSuggested: (card: BonusDepositBean) => boolean) {
    super(isSuggested)
  }

  /** The ticked bonus; none until one is chosen. `chooseFirst()` ticks the first one and saves that on the server. */
  override get card() {
    return this.chosen === null ? undefined : super.card
  }

  /** Ticks a bonus and saves the choice on the server. If that fails, ticks the saved bonus again and throws. */
  async choose(choice: Choice) {
    const isSamePlayer = watchPlayer()
    this.chosen = choice
    this.choices++
    const isWithout = choice === WITHOUT
    const save = async () => {
      const { id } = session.user
      const ask = () => BonusRepository.relateRechargeTask(isWithout ? '0' : String(choice), id, isWithout)
      if (isSamePlayer()) await withRetries(ask)
    }
    const saving = this._saving.then(save)
    this._saving = saving.catch(() => {})
    try {
      await saving
      if (isSamePlayer()) this._saved = choice
    } catch (error) {
      if (!isSamePlayer()) return
      if (this.chosen === choice) this.chosen = this._saved
      throw error
    }
  }

  /**
   * Shows the loaded bonuses. Also takes over the choice that the server has saved, unless the player has chosen
   * again since the request. `choices` is the count of his choices at that time.
   */
  takeOffers({ detailList, withoutBonus }: BonusDepositDataBean, choices: number) {
    this.detailList = detailList
    if (choices !== this.choices) return
    const marked = detailList.findLast(({ isSelect }) => isSelect)
    if (marked || withoutBonus) this.chosen = this._saved = marked ? idOf(marked) : WITHOUT
  }

  /**
   * If no bonus is chosen yet, ticks the first one that doesn't belong to a bank transfer under review, and saves
   * this choice on the server.
   */
  async chooseFirst() {
    const first = this.detailList.find(this._isSuggested)
    if (this.chosen === null && first) await this.choose(idOf(first))
  }

  override forget() {
    super.forget()
    this._saved = null
  }
}
