import {
  BonusNoticeActivityJackpotRedVO,
  BonusNoticeActivityNewAndRedVO,
  type BonusTaskBean,
} from '@/api/bonus/bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { HomeGameBean } from '@/api/lobby/home_game_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { serverNow } from '@/kernel/server_time'
import { dataIn } from '@/network/data_of'
import { outcomeOf } from '@/network/outcome_of'
import { kxErrorMessage } from '@/network/response'
import { onPlayerReset, session } from '@/session/session'
import { BonusDialog, type LuckOffer } from './bonus_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    BonusCenterController: BonusCenterController
  }
}

/** The kind of task that comforts a player after a loss. */
const LOSS_RESCUE = 11

/** The player's bonus tasks, and the red dots that point to them and to the jackpots. */
export class BonusCenterController extends Controller {
  newAndRedVO = new BonusNoticeActivityNewAndRedVO()
  jackpotRedVO = new BonusNoticeActivityJackpotRedVO()
  taskList: BonusTaskBean[] = []
  /** The games of one task, page after page. */
  taskGames: HomeGameBean[] = []
  taskGameTotal = 0

  private readonly _newestDots = latest()
  private readonly _newestTasks = latest()
  private _claim: (() => void) | undefined
  private _closeOffer = () => {}

  override onInit() {
    const look = () => void this.getNewAndRedPoint()
    EventBusUtils.listen({ login: look, network: look, 'app-onResume': look, 'finish-task': look })
    onPlayerReset(() => this._forget())
  }

  private _forget() {
    this._newestDots.drop()
    this._newestTasks.drop()
    this.newAndRedVO = new BonusNoticeActivityNewAndRedVO()
    this.jackpotRedVO = new BonusNoticeActivityJackpotRedVO()
    this.taskList = []
    this.taskGames = []
    this.taskGameTotal = 0
  }

  async getNewAndRedPoint() {
    try {
      await this._newestDots(BonusRepository.getNewAndRedPoint(), (notice) => {
        this.newAndRedVO = notice.activityNewAndRedVO ?? new BonusNoticeActivityNewAndRedVO()
        this.jackpotRedVO = notice.activityJackpotRedVO ?? new BonusNoticeActivityJackpotRedVO()
      })
    } catch {
      // The dots stay as they are until the next look.
    }
  }

  async requqestTaskList() {
    const language = KxSharedPrefsUtil.getString('languageCode') ?? 'en'
    await this._newestTasks(BonusRepository.activityTaskList(language), (tasks) => (this.taskList = tasks))
  }

  /** Tells the server which of the listed tasks are new to the player no longer. */
  viewAllNewItemsTask() {
    const seen = this.taskList.filter(({ isNew }) => isNew).map(({ id }) => id!)
    if (seen.length) void BonusRepository.viewActivityTask(seen, String(session.user.id))
  }

  /** Loads a page of a task's games and adds it to `taskGames`. */
  async getTaskGameByGameIds(taskId: string, { gameIds = [] as Id[], page = 1 } = {}) {
    const { total, records } = await BonusRepository.getTaskGameByGameIds(taskId, gameIds, page)
    const games = records ?? []
    this.taskGameTotal = total ?? 0
    this.taskGames.push(...games)
    return games
  }

  /** Offers a player who has lost a small amount now, or a larger one with a deposit. */
  showLuckCompensation(offer: LuckOffer) {
    this._closeOffer()
    const { layer } = BonusDialog.popLuckDialog(
      offer,
      () => {
        this._claim?.()
        this._claim = this.after(500, () => void this._receiveLuckCompensation(offer))
      },
      async () => {
        if (offer.id === undefined) return
        await KxSharedPrefsUtil.setInt('bonus_taskId', offer.id)
        navigator.toNamed('/wallet')
      },
    )
    this._closeOffer = () => layer.close()
  }

  private async _receiveLuckCompensation(offer: LuckOffer) {
    const { freeBonus: bonus, currency = '', rewardDetailId: id = '', rewardEndTimeLong: end = 0 } = offer
    if (bonus === undefined) return
    try {
      await outcomeOf(
        async () => dataIn(await BonusRepository.receiveBonus([id], String(session.user.id)), true),
        () => BonusRepository.isReceived(id, { taskType: LOSS_RESCUE, currency, bonus }),
      )
      BonusDialog.getBonusDialog(String(bonus), currency)
    } catch (error) {
      KxToastWidget.showError(kxErrorMessage(error))
      if (end > serverNow()) this.showLuckCompensation(offer)
    }
  }
}
