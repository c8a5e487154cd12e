import {
  BonusNoticeActivityJackpotRedVO,
  BonusNoticeActivityNewAndRedVO,
  type BonusTaskBean,
} from '@/api/bonus/bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { hasCard } from '@/api/bonus/task_rules'
import { RefreshController } from '@/common/lists/refresh_controller'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { ScrollPosition } from '@/kernel/scroll'
import { RootTab } from '@/page/root/root_tab'
import { onPlayerReset, session } from '@/session/session'
import type { LuckOffer } from './bonus_dialog'
import { Offers } from './loss_rescue/offers'

declare module '@/kernel/locator' {
  interface Controllers {
    BonusCenterController: BonusCenterController
  }
}

/** The tasks for which the player can get a bonus, and the red dots that point to them and to the jackpots. */
export class BonusCenterController extends Controller {
  newAndRedVO = new BonusNoticeActivityNewAndRedVO()
  jackpotRedVO = new BonusNoticeActivityJackpotRedVO()
  /** The tasks that are shown as cards, in the server's order. */
  taskList: BonusTaskBean[] = []
  /** The state of `taskList`, which isn't loaded before a page shows it. */
  viewState = ViewState.initializing
  readonly refreshController = new RefreshController()
  readonly scrollController = new ScrollPosition()

  private readonly _offers = this.part(new Offers())
  private readonly _newestDots = latest()
  private readonly _newestTasks = latest()
  /** `taskList` is up to date: no newer request is pending or has failed. */
  private _isListNew = false

  override onInit() {
    const look = () => this._reload()
    EventBusUtils.listen({
      login: () => {
        this._reset()
        look()
      },
      logout: look,
      'finish-task': look,
      updateLocale: look,
      scrollTop: ({ index }) => {
        if (index === RootTab.bonus) this.scrollController.animateTo(0)
      },
    })
    onPlayerReset(() => this._reset())
  }

  /** Reloads only the red dots, because the bonus page reloads the tasks itself. */
  override onReturn() {
    return this.getNewAndRedPoint()
  }

  private _reload() {
    void this.getNewAndRedPoint()
    if (this.viewState !== ViewState.initializing) void this.requqestTaskList()
  }

  private _reset() {
    this._newestDots.drop()
    this._newestTasks.drop()
    this.newAndRedVO = new BonusNoticeActivityNewAndRedVO()
    this.jackpotRedVO = new BonusNoticeActivityJackpotRedVO()
    this.taskList = []
    if (this.viewState !== ViewState.initializing) this.viewState = ViewState.busy
  }

  async getNewAndRedPoint() {
    try {
      await this._newestDots(BonusRepository.getNewAndRedPoint(), (notice) => {
        this.newAndRedVO = notice.activityNewAndRedVO ?? new BonusNoticeActivityNewAndRedVO()
        this.jackpotRedVO = notice.activityJackpotRedVO ?? new BonusNoticeActivityJackpotRedVO()
      })
    } catch {
      // If loading fails, the old red dots stay.
    }
  }

  async requqestTaskList() {
    try {
      await this._loadTasks()
    } catch (error) {
      logger.log(LogLevel.w, `The bonus tasks could not be loaded: ${String(error)}`)
    }
  }

  /** Loads the tasks. If that fails, the old ones stay in the list. */
  private async _loadTasks() {
    const language = KxSharedPrefsUtil.getString('languageCode') ?? 'en'
    this._isListNew = false
    try {
      await this._newestTasks(BonusRepository.activityTaskList(language), (tasks) => {
        this.taskList = tasks.filter(hasCard)
        this._isListNew = true
        this.viewState = this.taskList.length ? ViewState.idle : ViewState.empty
      })
    } catch (error) {
      if (!this.taskList.length) this.viewState = ViewState.error
      throw error
    }
  }

  /** Called when the player pulls the list down to refresh it. */
  async onRefresh() {
    void this.getNewAndRedPoint()
    await this._loadTasks()
  }

  /** Whether a reward can still be claimed; `null` if the list isn't up to date. */
  isClaimable(rewardId: string): boolean | null {
    if (!this._isListNew) return null
    return this.taskList.some(({ rewardDetailIdList }) => rewardDetailIdList?.includes(rewardId))
  }

  /** Removes the tasks whose rewards have been paid, and reloads the list. */
  markPaid(rewardIds: string[]) {
    this.taskList = this.taskList.filter(
      ({ rewardDetailIdList }) => !rewardDetailIdList?.some((id) => rewardIds.includes(id)),
    )
    this._reload()
  }

  /** Marks a task as seen by the player. */
  viewActivityTask(task: BonusTaskBean) {
    if (!task.isNew) return
    task.isNew = false
    this._reportSeen([String(task.id ?? '')])
  }

  /** Marks all listed tasks as seen by the player. */
  viewAllNewItemsTask() {
    this._reportSeen(this.taskList.filter(({ isNew }) => isNew).map(({ id }) => id ?? ''))
  }

  /** Reports seen tasks to the server, which expects the id of a single task as a text. */
  private _reportSeen(ids: (Id | string)[]) {
    if (!ids.length || !session.isLoggedIn) return
    BonusRepository.viewActivityTask(ids, String(session.user.id)).catch(reportError)
  }

  showLuckCompensation(offer: LuckOffer) {
    this._offers.show(offer)
    this._reload()
  }
}
