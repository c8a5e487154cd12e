import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { callApi } from '@/network/call_api'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { siteFields } from './site_fields'

const cacheKey = (playerId: number) => `root_${playerId}_plateForm`

/** Loads the site's configuration, and stores a copy for each player on the device. */
export class RootRepository {
  async getHallPlatform(playerId: number) {
    const data = await callApi('/api/web/hall/platform', { data: await siteFields() })
    const site = HallPlatformBean.fromJson(data)
    void KxSharedPrefsUtil.setJson(cacheKey(playerId), data)
    return site
  }

  /** The stored copy of the site's configuration; `null` if there is none for this player or it can't be read. */
  loadHallPlatformCache = (playerId: number) =>
    KxSharedPrefsUtil.getJson(cacheKey(playerId), (json) => HallPlatformBean.fromJson(json))
}
