import { textForm } from '@/kernel/record'
import { dataOf, rowsOf } from '@/network/data_of'
import { ChatCommandBean } from './chat_beans'

/** What the slash commands ask of the server. */
export class ChatShortcutRequest {
  static async fetchChatCmdList(channelId: string) {
    return rowsOf(
      ChatCommandBean,
      await dataOf('/api/web/chatChannel/chatCmd/list', { data: { channelId } }, []),
    )
  }

  /** The player's id; empty when there is nobody of that name. */
  static async findByUsername(username: string) {
    const player = await dataOf('/api/web/player/findByUsername', { data: { username } }, {})
    return textForm(player.id, 'id') ?? ''
  }
}
