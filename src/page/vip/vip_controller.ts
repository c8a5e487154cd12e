import { VipExperienceBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { latest } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    VipController: VipController
  }
}

/** Loads the VIP levels and the player's progress. */
export class VipController extends Controller {
  /** The player's progress; `null` for a guest, and until it has loaded. */
  userInfo = locator.find('RootController').vipUserInfo
  experienceInfo = new VipExperienceBean()
  /** The player has a reward to claim. */
  vipRedDot = false

  /** The state of `levels`. If a later load fails, the old levels stay. */
  private _levelState = ViewState.initializing
  private _hasInfoFailed = false

  private readonly _newestInfo = latest()
  private readonly _newestProgress = latest()

  get currentlevel() {
    return Math.trunc(this.userInfo?.vipLevel ?? 0)
  }

  /** Pages show the levels together with the player's progress. */
  get viewState() {
    if (this._levelState !== ViewState.idle || this.userInfo || !session.isLoggedIn) return this._levelState
    return this._hasInfoFailed ? ViewState.error : ViewState.busy
  }

  get levels() {
    return this.experienceInfo.vipProgressLevelDetailVOList ?? []
  }

  override onInit() {
    EventBusUtils.listen({ login: () => this.load() })
    onPlayerReset(() => {
      this._newestInfo.drop()
      this._newestProgress.drop()
      this.userInfo = null
      this.experienceInfo = new VipExperienceBean()
      this._levelState = ViewState.initializing
      this.vipRedDot = false
    })
  }

  load() {
    if (!session.isLoggedIn) return
    void this.fetchUserInfo()
    void this.fetExperienceProgress()
  }

  async fetchUserInfo() {
    if (!session.isLoggedIn) return
    this._hasInfoFailed = false
    try {
      await this._newestInfo(VipRepository.fetchUserInfo(), (info) => {
        this.userInfo = info
        this.vipRedDot = info.vipWealStatus !== 0
      })
    } catch {
      // The old data stays.
      this._hasInfoFailed = true
    }
  }

  /** Loads the VIP levels, also for guests. */
  async fetExperienceProgress() {
    if (this._levelState !== ViewState.idle) this._levelState = ViewState.busy
    try {
      await this._newestProgress(VipRepository.fetExperienceProgress(), (progress) => {
        if (!progress.vipProgressLevelDetailVOList?.length) throw new Error('There are no VIP levels')
        this.experienceInfo = progress
        this._levelState = ViewState.idle
      })
    } catch {
      if (this._levelState !== ViewState.idle) this._levelState = ViewState.error
    }
  }

  /** Adds redeemed points to the player's total, until the server sends the new one. */
  updateLevelExpValue(amount: number) {
    if (this.userInfo) this.userInfo.experience = String(Number(this.userInfo.experience ?? 0) + amount)
  }

  resetTotalExp() {
    this.vipRedDot = false
  }
}
