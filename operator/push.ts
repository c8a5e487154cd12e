import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { stringify } from 'lossless-json'
import { type WebSocket, WebSocketServer } from 'ws'
import { playerOf } from './players'

interface Client {
  socket: WebSocket
  token: string
  /** 0 for a guest, and once the session has ended. */
  readonly playerId: number
  rooms: Set<string>
}

const clients = new Set<Client>()
const server = new WebSocketServer({ noServer: true })

function handleFrame(client: Client, text: string) {
  const frame = JSON.parse(text)
  if (frame.type === 'ping') client.socket.send('{"type":"pong"}')
  else if (frame.type === 'connection_init') client.token = String(frame.payload?.token ?? '')
  else if (frame.type === 'subscribe_chat_room') for (const key of frame.keys) client.rooms.add(String(key))
  else if (frame.type === 'complete_chat_room') for (const key of frame.keys) client.rooms.delete(String(key))
}

export function connect(request: IncomingMessage, socket: Duplex, head: Buffer) {
  server.handleUpgrade(request, socket, head, (opened) => {
    const client: Client = {
      socket: opened,
      token: '',
      get playerId() {
        return playerOf(this.token)?.id ?? 0
      },
      rooms: new Set(),
    }
    clients.add(client)
    opened.on('message', (data) => {
      try {
        handleFrame(client, String(data))
      } catch (error) {
        console.warn(`operator: unreadable frame: ${String(error)}`)
      }
    })
    opened.on('close', () => clients.delete(client))
  })
}

/**
 * Pushes to all connected phones, or only to some: `push('push_message', null, ({ playerId }) => playerId === id)`.
 */
export function push(type: string, payload: unknown, to: (client: Client) => boolean = () => true) {
  const frame = stringify({ type, payload })!
  for (const client of clients) if (to(client)) client.socket.send(frame)
}

/** The ids of the players who have a chat room open; 0 for each guest. */
export const playerIdsIn = (room: string) =>
  [...clients].filter(({ rooms }) => rooms.has(room)).map(({ playerId }) => playerId)

/** Cuts all push connections, as a restart of the server would. */
export function dropClients() {
  for (const { socket } of clients) socket.terminate()
}
