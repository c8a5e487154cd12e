import { VipExperienceBean, VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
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
  /** A reward waits to be claimed. */
  vipRedDot = false

  private readonly _newestInfo = latest()
  private readonly _newestProgress = latest()

  override onInit() {
    EventBusUtils.listen({ login: () => this.load() })
    onPlayerReset(() => {
      this._newestInfo.drop()
      this._newestProgress.drop()
      this.userInfo = new VipUserInfoBean()
      this.experienceInfo = new VipExperienceBean()
      this.vipRedDot = false
    })
  }

  load() {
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

  async fetExperienceProgress() {
    if (!session.isLoggedIn) return
    try {
      await this._newestProgress(VipRepository.fetExperienceProgress(), (progress) => {
        this.experienceInfo = progress
      })
    } catch {
      // As above.
    }
  }
}
