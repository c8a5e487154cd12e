import { WebSocketManager } from '@/network/web_socket_manager'

/** While the line is down this says nothing: once it is back, the channel joins the last room by itself. */
function tell(say: (channel: WebSocketManager) => void) {
  try {
    say(WebSocketManager.instace)
  } catch {
    // See above.
  }
}

export const joinRoom = (id: number) => tell((channel) => channel.subcribeChannel(String(id)))
export const leaveRoom = (id: number) => tell((channel) => channel.unSucribeChannel(String(id)))
