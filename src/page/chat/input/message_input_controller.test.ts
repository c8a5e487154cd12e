/*
 * Drives a real `MessageInputController` through typing, sending, switching rooms, logging in and
 * muting, while the repositories, the WebSocket's state and the chat's controller are mocked. The
 * tests put text in with `type` and read back the field and the calls of `said` and `asked`. These
 * two mocks are shared, so later tests clear them before they count calls.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { useOperator } from '@/network/test_operator'
import { WebSocketManager } from '@/network/web_socket_manager'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import type { ChatController } from '../chat_controller'
import { MessageInputController } from './message_input_controller'

useOperator()
const asked = vi.spyOn(PersonalCenterRepository, 'playerMuteEndTime').mockResolvedValue(0)
const said = vi.fn<(text: string) => Promise<boolean>>()
let input: MessageInputController
const type = (text: string) => (input.textController.text = text)
const noCommand = async () => false
/**
 * This must be reactive: `checkSocketStatus` watches `isConnected`, and with a plain variable it
 * would notice a new connection only when its time limit ends.
 */
const line = ref(true)
const names = vi.spyOn(ChatMessageRepository, 'fetchActivePlayerList').mockResolvedValue([])

beforeAll(() => {
  vi.spyOn(WebSocketManager.instace, 'isConnected', 'get').mockImplementation(() => line.value)
  class Room extends Controller {
    sendTextMessage = said
  }
  locator.put('ChatController', () => new Room() as unknown as ChatController)
})
beforeEach(() => {
  session.user = new UserModel({ id: 7, token: 'mara', username: 'LuckyMara' })
  input = locator.put('MessageInputController', () => new MessageInputController(1))
})

test('a message is sent once, and then removed from the field; text typed meanwhile stays', async () => {
  let answer = (_: boolean) => {}
  said.mockImplementation(() => new Promise((done) => (answer = done)))
  type('  hello \n there ')
  // The first call marks room 1 as sending before it awaits anything, so the second returns at
  // once.
  const sending = Promise.all([input.sendMessage(noCommand), input.sendMessage(noCommand)])
  await vi.waitFor(() => expect(said.mock.calls).toEqual([['hello there']]))
  type('  hello \n there  and more')

  // While the message is being sent to room 1, the player can write and send in room 2.
  input.switchChannel(2)
  expect([input.inputText, input.isSending]).toEqual(['', false])
  type('for the second room')
  // Room 2 is on screen when the sending to room 1 succeeds. The sent text is therefore cut from
  // the stored draft of room 1, which leaves " and more", trimmed to "and more".
  answer(true)
  await sending
  expect(input.inputText).toBe('for the second room')
  input.switchChannel(1)
  expect(input.inputText).toBe('and more')

  said.mockResolvedValue(false)
  await input.sendMessage(noCommand)
  expect([input.inputText, input.isSending]).toEqual(['and more', false])
  // Extra spaces are removed before the text is compared with the commands.
  type('and  more')
  await input.sendMessage(async (text) => text === 'and more')
  expect([input.inputText, said.mock.calls.length]).toEqual(['', 2])
})

test('a message waits while offline, and is then sent, unless the player has typed on', async () => {
  vi.useFakeTimers()
  const toast = vi.spyOn(KxToastWidget, 'showPrompt').mockReturnValue()
  vi.spyOn(WebSocketManager.instace, 'reconnect').mockReturnValue()
  const drop = vi.spyOn(WebSocketManager.instace, 'disconnect')
  said.mockReset().mockResolvedValue(true)
  const sendWithoutLine = async (meanwhile = () => {}) => {
    line.value = false
    type('hello')
    // Only the first tap waits for the connection; the other 19 find the room already sending.
    for (let tap = 0; tap < 20; tap++) void input.sendMessage(noCommand)
    await vi.advanceTimersByTimeAsync(3000)
    meanwhile()
    line.value = true
    // These 300 ms cover the 200 ms in which late letters still join the message.
    await vi.advanceTimersByTimeAsync(300)
    return [input.inputText, said.mock.calls.length]
  }
  expect(await sendWithoutLine()).toEqual(['', 1])
  expect(await sendWithoutLine(() => type('hello and'))).toEqual(['hello and', 1])
  expect([toast, drop].map(({ mock }) => mock.calls.length)).toEqual([0, 0])

  line.value = false
  void input.sendMessage(noCommand)
  // This is the whole time limit for reconnecting. Afterwards the prompt appears, and the room is
  // free for another attempt.
  await vi.advanceTimersByTimeAsync(10_000)
  expect([toast.mock.calls, input.isSending]).toEqual([[['chat_reconnecting']], false])
  line.value = true
  vi.useRealTimers()
})

test('players who have joined since can be mentioned', async () => {
  names.mockResolvedValue(['Ann'])
  // Upper and lower case make no difference: "@a" finds "Ann".
  type('hi @a')
  await vi.waitFor(() => expect(input.matchedPlayerNames).toEqual(['Ann']))
  type('')
  names.mockResolvedValue(['Ann', 'Ada'])
  // Lets the watcher see the text without "@". If both changes came in one tick, it would find an
  // "@" before and after, and wouldn't reload the names.
  await Promise.resolve()
  type('@A')
  await vi.waitFor(() => expect(input.matchedPlayerNames).toEqual(['Ann', 'Ada']))

  // The back key closes the list of names first. Only the next press closes the chat.
  expect([input.putNamesAway(), input.putNamesAway(), input.matchedPlayerNames]).toEqual([true, false, []])
  type('@')
  type('@A')
  expect(input.matchedPlayerNames).toEqual(['Ann', 'Ada'])

  const here = input.channelId
  input.switchChannel(here + 1)
  input.switchChannel(here)
  expect([input.inputText, input.matchedPlayerNames]).toEqual(['@A', []])
})

test('an unsent text survives a logout and a restart, and no other player sees it', async () => {
  const logIn = async (id: number) => {
    // The user must be set before the event, because the login handler opens the drafts of
    // `session.user.id`.
    session.user = new UserModel({ id, token: 'new', username: 'Someone' })
    EventBusUtils.fire('login', {})
    await Promise.resolve()
  }
  type('half a thought')
  input.translator.languageName = 'Español'
  session.user = new UserModel()
  // The reset changes to the guest's drafts before it empties the field. In the other order, the
  // empty text would overwrite the draft of player 7.
  resetPlayer()
  expect([input.inputText, input.translator.languageName]).toEqual(['', null])
  await logIn(8)
  expect(input.inputText).toBe('')
  session.user = new UserModel()
  resetPlayer()
  await logIn(7)
  expect(input.inputText).toBe('half a thought')

  const afterRestart = new MessageInputController(1)
  afterRestart.onInit()
  expect(afterRestart.inputText).toBe('half a thought')
})

test('long and short mutes end in time, and none affects the next player', async () => {
  vi.useFakeTimers()
  // In seconds, this is 100 years of 365 days. The wait is split into days, so after 60 of them
  // the mute still holds and the server has been asked just once.
  asked.mockClear().mockResolvedValue(3_153_600_000)
  await input.checkBanned()
  await vi.advanceTimersByTimeAsync(60 * 86_400_000)
  expect([input.isBanned, asked.mock.calls.length]).toEqual([true, 1])

  asked.mockResolvedValueOnce(90).mockResolvedValue(0)
  await input.checkBanned()
  await vi.advanceTimersByTimeAsync(89_000)
  expect(input.isBanned).toBe(true)
  await vi.advanceTimersByTimeAsync(1000)
  // The third request comes from the timer: when the 90 seconds are over, it lifts the mute and
  // asks the server whether another one applies.
  expect([input.isBanned, asked.mock.calls.length]).toEqual([false, 3])

  asked.mockResolvedValue(90)
  await input.checkBanned()
  const late = input.checkBanned()
  // The reset comes while the answer of 90 seconds is still on its way. That answer is dropped, or
  // else it would mute whoever logs in next.
  resetPlayer()
  await late
  expect(input.isBanned).toBe(false)
  vi.useRealTimers()
})
