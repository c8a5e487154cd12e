/*
 * Drops the connection while messages pour into a room that the player is reading, then compares
 * what the phone has with the server's own history. The phone's messages are those in the list
 * plus those still pending. Polling carries the test from step to step, since connecting, loading
 * and catching up take varying time.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { locator } from '@/kernel/locator'
import { HttpService } from '@/network/http_service'
import { PushLine } from '@/network/push_line'
import { WebSocketManager } from '@/network/web_socket_manager'
import { ChatController } from '../chat_controller'
import { receiveMessage } from '../receive_message'
import { idOf } from './catch_up'
import MessageList from './message_list.vue'

// Runs against the rooms of the stand-in operator.

const ROOM = 100_203
const post = async (path: string, body: object) => {
  const headers = { 'Content-Type': 'application/json' }
  return (await fetch(path, { method: 'POST', headers, body: JSON.stringify(body) })).json()
}

test('a lost connection in a busy room loses no message, repeats none, and moves nothing', async () => {
  for (const kind of ['log', 'debug', 'error'] as const) vi.spyOn(console, kind).mockImplementation(() => {})
  // Delays everything that the phone sends.
  const { send } = PushLine.prototype
  // Passes each frame on to the real `send` 600 milliseconds later, with the same `this`, so that
  // messages can arrive before the phone's requests do.
  vi.spyOn(PushLine.prototype, 'send').mockImplementation(function (this: PushLine, frame) {
    setTimeout(() => send.call(this, frame), 600)
  })
  WebSocketManager.onFrame = (frame) => receiveMessage(frame as Parameters<typeof receiveMessage>[0])
  WebSocketManager.instace.init()
  locator.put('HttpService', () => new HttpService())
  const chat = locator.put('ChatController', () => new ChatController())
  chat.isFirstLoad = false
  chat.callBackArguments({ channelId: ROOM, name: 'Fresh Games' })
  const { container } = await render(MessageList, { props: { chat } })
  Object.assign(container.style, { position: 'fixed', inset: '0 0 auto', height: '600px' })

  await expect.poll(() => WebSocketManager.instace.isConnected && chat.messages.length > 20).toBe(true)
  // Sends so few messages that a single request can load them all, even after a slow reconnection.
  const burst = post('/operator/chat/burst', { channelId: ROOM, each: 30, lasting: 3.5 })
  const list = container.querySelector('.message-list')!
  const goUp = () => {
    // The browser limits `scrollTop` to the height that the rows already have, so this is repeated
    // until the list is high enough to reach -500.
    list.scrollTop = -500
    return list.scrollTop
  }
  await expect.poll(goUp).toBe(-500)
  // Messages pile up as pending only while the player is away from the newest ones. More than ten
  // prove that the burst is running when the connection is cut.
  await expect.poll(() => chat.pendingMessages.length).toBeGreaterThan(10)
  const row = [...container.querySelectorAll('article')].find((one) => one.getBoundingClientRect().top > 0)!
  const { top } = row.getBoundingClientRect()
  await post('/operator/drop_lines', {})
  await burst

  // `messages` begins with the newest and is turned round; the pending ones already follow in the
  // order of their arrival.
  const heard = () => [...[...chat.messages].reverse(), ...chat.pendingMessages].map(idOf)
  const isWhole = async () => {
    const { data } = await post('/api/web/chatChannel/lastMessageList', { channelId: ROOM, pageSize: 170 })
    const said = (data as { payload: { id: string } }[]).map(({ payload }) => payload.id).reverse()
    // Compares the ids in order, so a lost, repeated or misplaced message makes the two texts
    // differ.
    return heard().slice(-said.length).join() === said.join()
  }
  await expect.poll(isWhole).toBe(true)
  expect(row.getBoundingClientRect().top).toBe(top)
  locator.clear()
  WebSocketManager.instace.disconnect()
}, 30_000)
