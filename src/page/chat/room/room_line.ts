import { WebSocketManager } from '@/network/web_socket_manager'

/** Does nothing while offline: after reconnecting, the push channel joins the last room by itself. */
function ifConnected(send: (channel: WebSocketManager) => void) {
  try {
    send(WebSocketManager.instace)
  } catch {
    // Nothing was sent, because the phone is offline.
  }
}

export const joinRoom = (id: number) => ifConnected((channel) => channel.subcribeChannel(String(id)))
export const leaveRoom = (id: number) => ifConnected((channel) => channel.unSucribeChannel(String(id)))
