import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { session, watchPlayer } from '@/session/session'
import { BonusChoice, type Choice, idOf, WITHOUT } from './bonus_choice'

/** The bonus for the next coins. They arrive without an order that could name it, so each choice is saved on the server. */
export class CoinBonus extends BonusChoice {
  /** The choice that the server has confirmed. */
  private _saved: Choice = null
  /** Choices are saved one after the other, so that the last one stays. */
  private _saving = Promise.resolve()
  /** Counts the choices: a list of offers that was requested before the last one doesn't include it. */
  choices = 0

  constructor() {
    super(() => false)
  }

  /** Ticks and saves a choice. If the server refuses it, the saved one is ticked again, and the refusal is thrown. */
  async choose(choice: Choice) {
    const isSamePlayer = watchPlayer()
    this.chosen = choice
    this.choices++
    const isWithout = choice === WITHOUT
    const save = async () => {
      if (isSamePlayer())
        await BonusRepository.relateRechargeTask(isWithout ? '0' : String(choice), session.user.id, isWithout)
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

  /** `choices`: the count when the offers were requested. */
  takeOffers({ detailList, withoutBonus }: BonusDepositDataBean, choices: number) {
    this.detailList = detailList
    if (choices !== this.choices) return
    const marked = detailList.findLast(({ isSelect }) => isSelect)
    if (marked || withoutBonus) this.chosen = this._saved = marked ? idOf(marked) : WITHOUT
  }

  /** Ticks the first card if the player has never chosen. */
  async chooseFirst() {
    const [first] = this.detailList
    if (this.chosen === null && first) await this.choose(idOf(first))
  }

  override forget() {
    super.forget()
    this._saved = null
  }
}
