import { settings } from '@/platform/settings'
import { Application } from '@/session/application'

/** What the calls for the site's configurations are told about this install. */
export async function siteFields() {
  const native = await Application.getChannelFromNative()
  const given = (key: string) => (typeof native?.[key] === 'string' ? native[key] : undefined)
  return {
    domain: given('domain') ?? settings.server.replace(/^(\w+:\/\/[^/]*)\/api/, '$1/'),
    shareCode: given('shareCode'),
    channelId: given('channel') ?? (await Application.getDefaultChannelId()),
  }
}
