import { WebSocketManager } from '@/network/web_socket_manager'

/** Calls `send`, but ignores its error while offline: the push channel later joins the last room by itself. */
function ifConnected(send: (channel: WebSocketManager) => void) {
  try {
    send(WebSocketManager.instace)
  } catch {
    // Nothing was sent, because the phone is offline.
  }
}

export const joinRoom = (id: number) => ifConnected((channel) => channel.subcribeChannel(String(id)))
export const leaveRoom = (id: number) => ifConnected((channel) => channel.unSucribeChannel(String(id)))
