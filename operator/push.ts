import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { stringify } from 'lossless-json'
import { type WebSocket, WebSocketServer } from 'ws'
import { playerOf } from './players'

interface Line {
  socket: WebSocket
  token: string
  /** 0 for a visitor, and for a player whose session has ended. */
  readonly player: number
  rooms: Set<string>
}

const lines = new Set<Line>()
const server = new WebSocketServer({ noServer: true })

function hear(line: Line, text: string) {
  const frame = JSON.parse(text)
  if (frame.type === 'ping') line.socket.send('{"type":"pong"}')
  else if (frame.type === 'connection_init') line.token = String(frame.payload?.token ?? '')
  else if (frame.type === 'subscribe_chat_room') for (const key of frame.keys) line.rooms.add(String(key))
  else if (frame.type === 'complete_chat_room') for (const key of frame.keys) line.rooms.delete(String(key))
}

export function connect(request: IncomingMessage, socket: Duplex, head: Buffer) {
  server.handleUpgrade(request, socket, head, (opened) => {
    const line: Line = {
      socket: opened,
      token: '',
      get player() {
        return playerOf(this.token)?.id ?? 0
      },
      rooms: new Set(),
    }
    lines.add(line)
    opened.on('message', (data) => {
      try {
        hear(line, String(data))
      } catch (error) {
        console.warn(`operator: unreadable frame: ${String(error)}`)
      }
    })
    opened.on('close', () => lines.delete(line))
  })
}

/** Pushes to whoever the filter names: `push('push_tip_receive', payload, (line) => line.player === id)`. */
export function push(type: string, payload: unknown, to: (line: Line) => boolean = () => true) {
  const frame = stringify({ type, payload })!
  for (const line of lines) if (to(line)) line.socket.send(frame)
}

/** Who listens to a chat room; 0 stands for a visitor. */
export const playersIn = (room: string) =>
  [...lines].filter(({ rooms }) => rooms.has(room)).map(({ player }) => player)

/** Drops the push connections, as a server does that restarts. */
export function dropLines() {
  for (const { socket } of lines) socket.terminate()
}
