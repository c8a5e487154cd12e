import { textForm } from '@/kernel/record'
import { callApi, rowsOf } from '@/network/call_api'
import { ChatCommandBean } from './chat_beans'

/** What the slash commands ask of the server. */
export class ChatShortcutRequest {
  static async fetchChatCmdList(channelId: string) {
    return rowsOf(
      ChatCommandBean,
      await callApi('/api/web/chatChannel/chatCmd/list', { data: { channelId } }, []),
    )
  }

  /** The player's id; empty when there is nobody of that name. */
  static async findByUsername(username: string) {
    const player = await callApi('/api/web/player/findByUsername', { data: { username } }, {})
    return textForm(player.id, 'id') ?? ''
  }
}
