import { VipExperienceBean, VipUserInfoBean } from '@/api/vip/vip_beans'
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

/** Where the player stands among the VIP levels. */
export class VipController extends Controller {
  /** Until the first answer, what the start of the app has found. */
  userInfo = locator.find('RootController').vipUserInfo
  experienceInfo = new VipExperienceBean()
  /** Of the levels. Once they are there, a failure leaves them. */
  viewState = ViewState.initializing
  /** A reward waits to be claimed. */
  vipRedDot = false

  private readonly _newestInfo = latest()
  private readonly _newestProgress = latest()

  get currentlevel() {
    return Math.trunc(this.userInfo.vipLevel ?? 0)
  }

  get levels() {
    return this.experienceInfo.vipProgressLevelDetailVOList ?? []
  }

  override onInit() {
    EventBusUtils.listen({ login: () => this.load() })
    onPlayerReset(() => {
      this._newestInfo.drop()
      this._newestProgress.drop()
      this.userInfo = new VipUserInfoBean()
      this.experienceInfo = new VipExperienceBean()
      this.viewState = ViewState.initializing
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
    try {
      await this._newestInfo(VipRepository.fetchUserInfo(), (info) => {
        this.userInfo = info
        this.vipRedDot = info.vipWealStatus !== 0
      })
    } catch {
      // The last record stands until the next look.
    }
  }

  /** Guests are told of the levels, too. */
  async fetExperienceProgress() {
    if (this.viewState !== ViewState.idle) this.viewState = ViewState.busy
    try {
      await this._newestProgress(VipRepository.fetExperienceProgress(), (progress) => {
        if (!progress.vipProgressLevelDetailVOList?.length) throw new Error('There are no VIP levels')
        this.experienceInfo = progress
        this.viewState = ViewState.idle
      })
    } catch {
      if (this.viewState !== ViewState.idle) this.viewState = ViewState.error
    }
  }

  /** Shows experience that was just redeemed, until the server tells the new sum. */
  updateLevelExpValue(amount: number) {
    this.userInfo.experience = String(Number(this.userInfo.experience ?? 0) + amount)
  }

  resetTotalExp() {
    this.vipRedDot = false
  }
}
