import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { tr } from '@/translation/message'

/** A room as it is picked from a list, stored, and handed over. */
export interface RoomPick {
  channelId?: number | null
  name?: string | null
  gameName?: string | null
  onlineCount?: number | null
}

export const GLOBAL = { channelId: 999999, name: 'Global', onlineCount: 1 }

/** As players read it: other rooms are called what their makers called them. */
export const shownName = (name: string | null) => (name === GLOBAL.name ? tr('chat_global') : (name ?? ''))

/** The room that the chat opens with next time; a logout forgets it. */
export function updateStoredChannelInfo({ channelId, name, onlineCount }: RoomPick) {
  void KxSharedPrefsUtil.setInt('channelId', channelId ?? 0)
  void KxSharedPrefsUtil.setString('name', name ?? '')
  void KxSharedPrefsUtil.setInt('onlineCount', onlineCount ?? 0)
}

export const storedChannelInfo = (): RoomPick => ({
  channelId: KxSharedPrefsUtil.getInt('channelId'),
  name: KxSharedPrefsUtil.getString('name'),
  onlineCount: KxSharedPrefsUtil.getInt('onlineCount'),
})
