import { textForm } from '@/kernel/record'
import { callApi, rowsOf } from '@/network/call_api'
import { ChatCommandBean } from './chat_beans'

/** The server calls of the chat's slash commands. */
export class ChatShortcutRequest {
  static async fetchChatCmdList(channelId: string) {
    return rowsOf(
      ChatCommandBean,
      await callApi('/api/web/chatChannel/chatCmd/list', { data: { channelId } }, []),
    )
  }

  /** The id of the player with this name; empty if there is none. */
  static async findByUsername(username: string) {
    const player = await callApi('/api/web/player/findByUsername', { data: { username } }, {})
    return textForm(player.id, 'id') ?? ''
  }
}
