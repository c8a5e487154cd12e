import { readJson, writeJson } from '@/kernel/json'
import { logger, LogLevel } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { dataOf } from '@/network/data_of'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { siteFields } from './site_fields'

const cacheKey = (playerId: number) => `root_${playerId}_plateForm`

/** The site configuration, and its copy on the device, one for each player. */
export class RootRepository {
  async getHallPlatform(playerId: number) {
    const data = await dataOf('/api/web/hall/platform', { data: await siteFields() })
    const site = HallPlatformBean.fromJson(data)
    void this.saveHallPlatformCache(playerId, writeJson(data))
    return site
  }

  saveHallPlatformCache = (playerId: number, json: string) =>
    KxSharedPrefsUtil.setString(cacheKey(playerId), json)

  /** None when there is no copy, or none that can be read. */
  loadHallPlatformCache(playerId: number) {
    try {
      const json = KxSharedPrefsUtil.getString(cacheKey(playerId))
      return json ? HallPlatformBean.fromJson(readJson(json)) : null
    } catch (error) {
      logger.log(LogLevel.w, `Error loading the site configuration: ${String(error)}`)
      return null
    }
  }
}
