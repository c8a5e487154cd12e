import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { callApi } from '@/network/call_api'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { siteFields } from './site_fields'

const cacheKey = (playerId: number) => `root_${playerId}_plateForm`

/** The site configuration, and its copy on the device, one for each player. */
export class RootRepository {
  async getHallPlatform(playerId: number) {
    const data = await callApi('/api/web/hall/platform', { data: await siteFields() })
    const site = HallPlatformBean.fromJson(data)
    void KxSharedPrefsUtil.setJson(cacheKey(playerId), data)
    return site
  }

  /** None when there is no copy, or none that can be read. */
  loadHallPlatformCache = (playerId: number) =>
    KxSharedPrefsUtil.getJson(cacheKey(playerId), (json) => HallPlatformBean.fromJson(json))
}
