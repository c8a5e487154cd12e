import { settings } from '@/platform/settings'

/** The moving picture of a GIF. Its id may come from a stranger, so it can be no more than one step of the path. */
export const gifAddress = (id: string) =>
  `${settings.gifMedia}/media/${encodeURIComponent(id.replace(/^\.+$|\p{Cs}/gu, '_'))}/giphy.webp`
