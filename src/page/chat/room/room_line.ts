import { WebSocketManager } from '@/network/web_socket_manager'

/** Calls `send`, and ignores an error while offline. Once online again, the WebSocket joins the room by itself. */
function ifConnected(send: (channel: WebSocketManager) => void) {
  try {
    send(WebSocketManager.instace)
  } catch {
    // Nothing was sent, because the phone is offline.
  }
}

export const joinRoom = (id: number) => ifConnected((channel) => channel.subcribeChannel(String(id)))
export const leaveRoom = (id: number) => ifConnected((channel) => channel.unSucribeChannel(String(id)))
