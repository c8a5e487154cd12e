import { AppVersionRepository } from '@/api/update/app_version_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { AppVersionUpgrade } from '@/page/update/app_version_upgrade'
import { Application, AppLifecycleEvent } from '@/session/application'

/** How many seconds have to pass between two checks for updates. */
const BETWEEN_CHECKS = 600

/** Checks whether there is a newer version of the app. */
export class Upgrades extends Controller {
  /** The Unix time of the last check, in seconds. */
  lastVersionCheckTime = 0

  override onInit() {
    EventBusUtils.getInstance().on(AppLifecycleEvent, ({ state }) => {
      const isDue = this.lastVersionCheckTime < Date.now() / 1000 - BETWEEN_CHECKS
      if (state === 'resumed' && isDue) this.checkAppVersion().catch(reportError)
    })
  }

  /** Offers an update if there is a newer version. */
  async checkAppVersion() {
    this.lastVersionCheckTime = Math.floor(Date.now() / 1000)
    const record = await AppVersionRepository.getUpdateAppVersionBean()
    if (record?.status !== 1) return
    const version = await Application.getAppVersion()
    if (!AppVersionRepository.checkIfNeedUpdate(record.version ?? '', version)) return
    if (await record.checkHasDownload()) record.downloadStatus = 'completed'
    this.after(500, () => AppVersionUpgrade.show(record).catch(reportError))
  }
}
