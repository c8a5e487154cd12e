import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { readJson, writeJson } from '@/kernel/json'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { settings } from '@/platform/settings'
import { Application } from '@/session/application'
import { HallPlatformBean } from '@/session/hall_platform_bean'

const cacheKey = (playerId: number) => `root_${playerId}_plateForm`

/** What the site-configuration calls are told about this install. */
export async function siteFields(): Promise<Record<string, unknown>> {
  const native = await Application.getChannelFromNative()
  const given = (key: string) => (typeof native?.[key] === 'string' ? (native[key] as string) : null)
  const shareCode = given('shareCode')
  return {
    domain: given('domain') ?? settings.server.replace(/^(https?:\/\/[^/]*)\/api/, '$1/'),
    ...(shareCode !== null && { shareCode }),
    channelId: given('channel') ?? (await Application.getDefaultChannelId()),
  }
}

export class RootRepository {
  async getHallPlatform(playerId: number): Promise<HallPlatformBean> {
    const answer = await HttpService.to.httpClient.post('/api/web/hall/platform', {
      data: await siteFields(),
    })
    if (answer.code !== 0 || !answer.data.data) throw NotSuccessException.fromRespData(answer)
    const site = HallPlatformBean.fromJson(answer.data.data)
    await this.saveHallPlatformCache(playerId, writeJson(answer.data.data))
    return site
  }

  saveHallPlatformCache = (playerId: number, json: string) =>
    KxSharedPrefsUtil.setString(cacheKey(playerId), json)

  loadHallPlatformCache(playerId: number): HallPlatformBean | null {
    const json = KxSharedPrefsUtil.getString(cacheKey(playerId))
    return json ? HallPlatformBean.fromJson(readJson(json)) : null
  }
}
