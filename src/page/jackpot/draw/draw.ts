import type { JackpotMessageHorseBean, RewardAmountData } from '@/api/jackpot/jackpot_bean'
import type { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { type Feat, marqueeText } from '../marquee_text'
import { levelName } from '../winning/level_name'
import { noteDraws } from './draw_history'

const PRIZES = 'First Second Third Fourth Fifth Sixth Seventh Eighth Ninth Tenth'
  .split(' ')
  .map((prize, i): Feat => [`won_the_jackpot_${prize}_Prize`, levelName(i + 1)])

/** The prize draw of a jackpot: how often the player takes part, what he has won, and the other winners. */
export class Draw extends Controller {
  rewardAmountData: RewardAmountData | null = null
  /** The draw has not ended yet. */
  isActive = true
  /** `rewardAmountData` could not be loaded. */
  hasFailed = false
  winners: JackpotMessageHorseBean[] = []
  /** The prize level whose winners are shown; `null` if none is open. */
  openLevel: number | null = null
  /** Shows a large box that opens, for the player's first draw. `isShowBox`: a small box, for each further draw. */
  isShowFirstBox = false
  isShowBox = false

  private readonly _newestAmount = latest()
  private readonly _newestWinners = latest()
  private _id: Id | null = null

  constructor(private readonly _server: JackpotRepository) {
    super()
  }

  override onInit() {
    const forget = () => {
      this._newestAmount.drop()
      this.rewardAmountData = null
    }
    onPlayerReset(forget)
    // What has loaded for a guest lacks the player's draws.
    EventBusUtils.listen({ login: forget })
  }

  show(id: Id | null, isActive: boolean) {
    if (id !== this._id) {
      this._newestAmount.drop()
      this._newestWinners.drop()
      this.rewardAmountData = null
      this.winners = []
      this.openLevel = null
    }
    this._id = id
    this.isActive = isActive
    this.hasFailed = false
    if (!id) return
    const failed = (error: unknown) => logger.log(LogLevel.w, `A draw could not be loaded: ${String(error)}`)
    this.getRewardAmount(id).catch((error: unknown) => {
      this.hasFailed = true
      failed(error)
    })
    if (isActive) this.fetchMessageHorse(id).catch(failed)
  }

  async getRewardAmount(id: Id) {
    await this._newestAmount(this._server.getRewardAmount(id), (amount) => {
      this.rewardAmountData = amount
      const news = session.isLoggedIn && noteDraws(id, amount.drawTimes ?? 0)
      if (news === 'first') this.showFirstBoxAnimate()
      if (news === 'more') this.showBoxAnimate()
    })
  }

  showFirstBoxAnimate() {
    this.isShowFirstBox = true
    this.after(2000, () => (this.isShowFirstBox = false))
  }

  showBoxAnimate() {
    this.isShowBox = true
    this.after(1800, () => (this.isShowBox = false))
  }

  async fetchMessageHorse(id: Id) {
    const winners = this._server.fetchMessageHorse(session.site.areaCurrency ?? '', id)
    await this._newestWinners(winners, (winners) => (this.winners = winners))
  }

  get moneyMarquee() {
    return marqueeText(
      this.winners.map((row) => [row, PRIZES[(row.rewardLevel ?? 0) - 1], row.rewardUseAmount]),
    )
  }

  /** Shows the winners of a prize level, or hides them if they are shown. */
  toggle(level: number | null) {
    this.openLevel = this.openLevel === level ? null : level
  }
}
