import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { tr } from '@/translation/message'

/** A chat room that the player has picked. */
export interface RoomPick {
  channelId?: number | null
  name?: string | null
  gameName?: string | null
  onlineCount?: number | null
}

export const GLOBAL = { channelId: 999999, name: 'Global', onlineCount: 1 }

/** The name to show for a room. Only that of the global room is translated. */
export const shownName = (name: string | null) => (name === GLOBAL.name ? tr('chat_global') : (name ?? ''))

/** Stores the room that the chat opens with next time, until the player logs out. */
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
