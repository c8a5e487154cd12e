import { settings } from '@/platform/settings'

/**
 * The address of an animated GIF. Its id comes from other players, so it is escaped and can't lead to another path.
 */
export const gifAddress = (id: string) =>
  `${settings.gifMedia}/media/${encodeURIComponent(id.replace(/^\.+$|\p{Cs}/gu, '_'))}/giphy.webp`
