import { settings } from '@/platform/settings'
import { Application } from '@/session/application'

/** The fields that describe this installation when the site's configuration is requested. */
export async function siteFields() {
  const native = await Application.getChannelFromNative()
  const given = (key: string) => (typeof native?.[key] === 'string' ? native[key] : undefined)
  return {
    domain: given('domain') ?? settings.server.replace(/^(\w+:\/\/[^/]*)\/api/, '$1/'),
    shareCode: given('shareCode'),
    channelId: given('channel') ?? (await Application.getDefaultChannelId()),
  }
}
