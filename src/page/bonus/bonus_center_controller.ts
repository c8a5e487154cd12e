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
import { onPlayerReset, session } from '@/session/session'
import { BonusDialog, type LuckOffer } from './bonus_dialog'

declare module '@/kernel/locator' {
  interface Controllers {
    BonusCenterController: BonusCenterController
  }
}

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

  override onInit() {
    const look = () => void this.getNewAndRedPoint()
    this.own(EventBusUtils.listen({ login: look, network: look, 'app-onResume': look, 'finish-task': look }))
    this.own(onPlayerReset(() => this._forget()))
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
    BonusDialog.popLuckDialog(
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
  }

  private async _receiveLuckCompensation({ freeBonus, currency = '', rewardDetailId = '' }: LuckOffer) {
    if (freeBonus === undefined) return
    const answer = await BonusRepository.receiveBonus([rewardDetailId], String(session.user.id))
    if (answer.code === 0) BonusDialog.getBonusDialog(String(freeBonus), currency)
    else KxToastWidget.showError(answer.message ?? '')
  }
}
