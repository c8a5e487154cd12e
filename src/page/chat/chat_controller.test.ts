/*
 * Runs a real `ChatController` against faked repository answers and checks its message lists, its
 * moves between rooms, its manager tools and its subscriptions. Before each test, a logged-in
 * player and default answers are set up, and then a fresh controller is put into the `locator`.
 * Several tests hold back an answer, change the room, the player or the list meanwhile, and
 * release it afterwards, so the order of their lines is what they test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ChannelListRecords, ChannelRecordsBean } from '@/api/chat/channel_beans'
import { ChatManagerBean } from '@/api/chat/chat_beans'
import { ChatMessageBean, ChatUser, Payload } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { WebSocketManager } from '@/network/web_socket_manager'
import { preferencesStore } from '@/platform/stores'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ChatController } from './chat_controller'
import { storedChannelInfo } from './room/stored_room'

const ME = 7
let chat: ChatController
/**
 * The message belongs to the room that is current when this runs, so one made before a move keeps
 * the old room's id. The number serves as id, text and time at once. The default author '8' is not
 * the player, whose id is 7.
 */
const message = (id: number, text = String(id), playerId = '8') => {
  const bean = new ChatMessageBean({ payload: new Payload({ id: String(id), channelsId: chat.channelId }) })
  return Object.assign(bean, { text, utcTime: id, user: new ChatUser({ playerId }) })
}
const shown = () => chat.messages.map(({ text }) => text).join(' ')
const waiting = () => chat.pendingMessages.map(({ text }) => text).join(' ')
const history = vi.spyOn(ChatMessageRepository, 'getLastMessageList')
const manager = vi.spyOn(ChatMessageRepository, 'getChatManager')

/** Delays the next answer with a room's messages until the test calls the returned function with them. */
function later() {
  let answer = (_: ChatMessageBean[]) => {}
  // The promise runs its function at once, so `answer` already resolves it when it is returned.
  // Calls of `later()` queue up: the first one answers the next request, the second one the
  // request after that.
  history.mockReturnValueOnce(new Promise((done) => (answer = done)))
  return answer
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  session.user = new UserModel({ id: ME, tid: 10, token: 'mara', username: 'LuckyMara' })
  history.mockResolvedValue([])
  manager.mockResolvedValue(new ChatManagerBean())
  chat = locator.put('ChatController', () => new ChatController())
})
afterEach(() => locator.clear())

test('a room shows only its own messages, and each only once', async () => {
  const slow = later()
  chat.callBackArguments({ channelId: 4, name: 'Slots' })
  // Made while room 4 is current. After the move to room 5, `_leftRooms` contains 4, so this
  // message is dropped even when it is pushed.
  const late = message(1)
  const answer = later()
  chat.callBackArguments({ channelId: 5, name: 'Crash' })
  chat.addReceiverMessage(message(13))
  // The server never pushes message 12, because it was sent too early for that. Only the second history contains it.
  history.mockImplementation(async () => [13, 12, 11, 10].map((id) => message(id)))
  // This answer lacks message 12. `_loadRoom()` then asks for the history again, because no newer
  // request has been sent, and that answer brings it.
  answer([message(11), message(10)])
  slow([late])
  await vi.waitFor(() => expect(shown()).toBe('13 12 11 10'))
  chat.addReceiverMessage(message(11))
  chat.addReceiverMessage(message(14))
  // A message from the room that the player has left arrives late.
  chat.addReceiverMessage(late)
  expect(shown()).toBe('14 13 12 11 10')

  history.mockResolvedValue([])
  resetPlayer()
  expect([shown(), chat.state.channelName]).toEqual(['', 'Global'])
})

test('a player who leaves a room and returns at once waits for one answer only', async () => {
  const answers = [5, 6, 5].map((channelId) => {
    const answer = later()
    chat.callBackArguments({ channelId, name: 'Crash' })
    return answer
  })
  // Later requests for the room's messages get no answer.
  history.mockReturnValue(new Promise(() => {}))
  // Leaving room 5 put it into `_leftRooms`, and returning took it out again; otherwise this push
  // would be dropped.
  chat.addReceiverMessage(message(3))
  // Must join the request that is still pending. A second one would get the promise that never
  // settles, and `answers[2]` would be dropped as outdated.
  void chat.refresh()
  answers[0]!([message(1)])
  await new Promise((done) => setTimeout(done, 50))
  answers[2]!([message(2), message(1)])
  await vi.waitFor(() => expect(shown()).toBe('3 2 1'))
})

test('a pending history doesn’t bring back the messages of a player who was just ignored', async () => {
  const answer = later()
  void chat.getLastMessageList()
  const ignored = message(2)
  ignored.user!.playerUsername = 'IslaVerde'
  history.mockResolvedValue([message(1)])
  // The names differ in case, since `removeMessagesOf()` compares them in lower case. It also
  // sends a new request, which makes the one held back above outdated.
  chat.removeMessagesOf('islaverde')
  answer([ignored, message(1)])
  await vi.waitFor(() => expect(shown()).toBe('1'))
  await new Promise((done) => setTimeout(done, 50))
  expect(shown()).toBe('1')
})

test('new messages wait while older ones are read; after that, the newest 200 are shown', async () => {
  history.mockResolvedValue([message(2), message(1)])
  await chat.getLastMessageList()
  chat.state.holdNewMessages = true
  chat.addReceiverMessage(message(5))
  // Messages 3 and 4 were sent while the phone was offline.
  history.mockResolvedValue([5, 4, 3, 2, 1].map((id) => message(id)))
  // The merged list is 5 4 3 2 1. Message 2, the newest one shown, is at index 3, so the list
  // begins there, and the three before it wait in reverse order: 3 4 5.
  await chat.getLastMessageList()
  expect([shown(), waiting()]).toEqual(['2 1', '3 4 5'])

  for (let id = 6; id <= 203; id++) chat.addReceiverMessage(message(id))
  expect([shown(), chat.getNewMessageLength()]).toEqual(['2 1', 201])
  chat.tapScrollToBottom()
  // 201 messages were waiting (3 to 203) and two were shown, 203 in all. The newest 200 of them
  // are 203 down to 4.
  expect([chat.messages.length, chat.messages[0]!.text, chat.messages[199]!.text]).toEqual([200, '203', '4'])
})

test('older messages stay if the new history overlaps with them, and are dropped if not', async () => {
  /** The messages with the numbers `from` to `to`, newest first; 100 at most, as the server sends them. */
  const said = (from: number, to: number) =>
    Array.from({ length: to - from + 1 }, (_, i) => message(to - i)).slice(0, 100)
  const load = (...room: [number, number]) => {
    history.mockResolvedValue(said(...room))
    return chat.getLastMessageList()
  }
  const ends = (list: ChatMessageBean[]) => [list.length, list[0]?.text, list.at(-1)?.text]
  await load(1, 100)
  for (let id = 101; id <= 250; id++) chat.addReceiverMessage(message(id))
  // The server sends 250 to 151. The phone has 250 to 51, so the two overlap and the older 100
  // stay.
  await load(1, 250)
  expect(ends(chat.messages)).toEqual([200, '250', '51'])

  chat.state.holdNewMessages = true
  for (let id = 251; id <= 400; id++) chat.addReceiverMessage(message(id))
  // The answer holds 430 to 331 and overlaps with the waiting messages 251 to 400. So 401 to 430
  // join them: 150 + 30 = 180.
  await load(1, 430)
  expect([ends(chat.messages), ends(chat.pendingMessages)]).toEqual([
    [200, '250', '51'],
    [180, '251', '430'],
  ])
  // 900 to 801 touches nothing that the phone has, yet the player is reading, so the list on
  // screen must not change.
  await load(1, 900)
  expect(ends(chat.messages)).toEqual([200, '250', '51'])

  chat.stopReading()
  // Reading has ended, and 2000 to 1901 has no link to the older messages. Keeping them would hide
  // a gap, so just the 100 loaded ones remain.
  await load(1, 2000)
  expect(ends(chat.messages)).toEqual([100, '2000', '1901'])
})

test('a closed room leads to the global one, unless there are still messages to read', async () => {
  const toast = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  const load = async (failure: Error) => {
    history.mockRejectedValue(failure)
    await chat.getLastMessageList()
    return chat.state.channelName
  }
  chat.callBackArguments({ channelId: 5, name: 'Crash' })
  expect(await load(NetworkErrorType.networkError.toException())).toBe('Crash')
  chat.addReceiverMessage(message(1))
  const closed = new NotSuccessException(500, 'This channel does not exist')
  expect(await load(closed)).toBe('Crash')

  chat.callBackArguments({ channelId: 6, name: 'Slots' })
  chat.state.onlineCount = 7
  // Room 6 is empty, so now the refusal moves the player. The faked history refuses the global
  // room too, but `_loadHistory()` doesn't move a player who is already there.
  expect(await load(closed)).toBe('Global')
  // The old count of 7 players belonged to the closed room.
  expect(chat.state.onlineCount).toBe(0)
  expect(toast).toHaveBeenCalledExactlyOnceWith('This channel does not exist')
  toast.mockRestore()
})

test('a failed history is retried, even if a new message has arrived since', async () => {
  history.mockRejectedValue(NetworkErrorType.dataError.toException())
  await chat.getLastMessageList()
  // A push changes `viewState` just from `empty` to `idle`. Here it stays `error`, which is what
  // makes `keepUp()` try again.
  chat.addReceiverMessage(message(3))
  chat.keepUp()
  history.mockResolvedValue([message(3), message(2)])
  await vi.waitFor(() => {
    chat.keepUp()
    expect(shown()).toBe('3 2')
  })
})

test('the tools of a manager are there in the rooms that the player manages', async () => {
  manager.mockImplementation(async (room) => new ChatManagerBean({ createBy: room === 5 ? 'admin' : null }))
  chat.callBackArguments({ channelId: 5, name: 'Crash' })
  await vi.waitFor(() => expect(chat.state.isManage).toBe(true))
  const said = message(1)
  vi.spyOn(chat.muting, 'getMuteTime').mockResolvedValue(60)
  await chat.selectMessage(said)
  expect(said).toMatchObject({ isSelected: true, muteState: true })

  // If the request fails, the player stays a manager.
  manager.mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  await chat.getChatManagerData()
  vi.mocked(chat.muting.getMuteTime).mockResolvedValue(null)
  // `said` is still selected, so this tap hides its buttons, and the next one asks for the mute
  // time again. The answer `null` means unknown, and the earlier `true` stays.
  await chat.selectMessage(said)
  await chat.selectMessage(said)
  expect([chat.state.isManage, said.muteState]).toEqual([true, true])

  chat.callBackArguments({ channelId: 6, name: 'Slots' })
  // False at once, before any answer for room 6: `_moveTo()` puts in an empty `ChatManagerBean`.
  expect(chat.state.isManage).toBe(false)
  const other = message(2)
  await chat.selectMessage(other)
  expect([said.isSelected, other.isSelected, other.muteState]).toEqual([false, true, null])
})

test.each([
  [true, true],
  [false, false],
])('after a lost answer, a message that is in the room (%s) counts as sent (%s)', async (isThere, isSaid) => {
  vi.useFakeTimers()
  // The room already holds an older 'hi' from the same player. If the new one never arrived, this
  // one must not be taken for it.
  history.mockResolvedValue([message(1, 'hi', String(ME))])
  await chat.getLastMessageList()
  vi.spyOn(ChatMessageRepository, 'sendTextMessage').mockImplementation(async () => {
    const said = Object.assign(message(2, 'hi', String(ME)), { utcTime: Date.now() })
    if (isThere) history.mockResolvedValue([said, message(1, 'hi', String(ME))])
    throw NetworkErrorType.dataError.toException()
  })
  const toast = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  const said = chat.sendTextMessage('hi')
  // The clock is faked, so waits inside `sendTextMessage()` end just when it is moved forward.
  // Awaiting `said` before this could wait forever.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await said).toBe(isSaid)
  expect(toast).toHaveBeenCalledTimes(isSaid ? 0 : 1)
  toast.mockRestore()
  vi.useRealTimers()
})

test.each([
  [10021003, 'showWarning', 'chat_too_fast'],
  [10021026, 'showWarning', 'No'],
  [10021002, 'showError', 'No'],
  [500, 'showError', 'No'],
] as const)('refusal %i is shown with %s', async (code, kind, text) => {
  const toast = vi.spyOn(KxToastWidget, kind).mockReturnValue()
  vi.spyOn(ChatMessageRepository, 'sendTextMessage').mockRejectedValue(new NotSuccessException(code, 'No'))
  expect(await chat.sendTextMessage('hi')).toBe(false)
  expect(toast.mock.calls).toEqual([[text]])
  toast.mockRestore()
})

test('a player who must bet before chatting reads how much', async () => {
  vi.spyOn(ChatMessageRepository, 'sendTextMessage').mockRejectedValue(new NotSuccessException(10021000, ''))
  await chat.sendTextMessage('hi')
  expect(navigator.top).toBe(null)
  chat.state.needWater = '20'
  session.site.currency = 'USD'
  await chat.sendTextMessage('hi')
  expect(navigator.top!.props.content).toBe('Enable chat after betting turnover USD 20')
})

test('a list of channels that arrives after the logout is ignored', async () => {
  let answer = (_: ChannelRecordsBean) => {}
  vi.spyOn(ChatMessageRepository, 'subscribeChannelList').mockReturnValue(
    new Promise((done) => (answer = done)),
  )
  const late = chat.subscriptions.subscribeChannelList()
  // The user must be replaced before `resetPlayer()`, because the reload looks at
  // `session.isLoggedIn`. Still logged in, it would wait for the same faked answer, and channel 5
  // would end up in the list.
  session.user = new UserModel()
  resetPlayer()
  answer(new ChannelRecordsBean({ records: [new ChannelListRecords({ id: 5 })] }))
  await late
  expect(chat.state.subscribedChannels).toEqual([])
})

test('the sheet of subscribed channels offers a retry if they could not be loaded', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  vi.spyOn(ChatMessageRepository, 'subscribeChannelList')
    .mockRejectedValueOnce(new NotSuccessException(500, 'No'))
    .mockResolvedValue(new ChannelRecordsBean({ records: [new ChannelListRecords({ id: 5, type: 1 })] }))
  const { subscriptions, state } = chat
  state.subscribedChannels = null
  const seen = () => [subscriptions.viewState, subscriptions.groups.flat().length]
  await subscriptions.subscribeChannelList()
  // The one entry is the global room, which `groups` adds even without a list. Channel 5 makes it
  // two afterwards.
  expect(seen()).toEqual([ViewState.error, 1])
  await subscriptions.subscribeChannelList()
  expect(seen()).toEqual([ViewState.idle, 2])
})

test('the room on screen still gets messages after the player has unsubscribed', async () => {
  const leave = vi.spyOn(WebSocketManager.instace, 'unSucribeChannel')
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  vi.spyOn(ChatMessageRepository, 'unsubscribeChannel').mockResolvedValue()
  vi.spyOn(ChatMessageRepository, 'subscribeChannelList').mockResolvedValue(new ChannelRecordsBean())
  vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  chat.callBackArguments({ channelId: 5, name: 'Crash' })
  chat.state.subscribedChannels = [new ChannelListRecords({ id: 5 })]
  leave.mockClear()
  await chat.subscriptions.leave(5)
  expect([chat.subscriptions.isSubscribed, leave.mock.calls]).toEqual([false, []])
  chat.callBackArguments({ channelId: 6, name: 'Slots' })
  expect(leave.mock.calls).toEqual([['5']])
})

test('if the player moves on while he subscribes to a room, the next visit begins in the new one', async () => {
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  vi.spyOn(ChatMessageRepository, 'subscribeChannelList').mockResolvedValue(new ChannelRecordsBean())
  let answer = () => {}
  vi.spyOn(ChatMessageRepository, 'subscribeChannel').mockReturnValue(new Promise((done) => (answer = done)))
  chat.callBackArguments({ channelId: 5, name: 'Crash' })
  const subscribing = chat.subscriptions.toggle()
  // Stores room 6 and moves there while the request for room 5 is pending. When that is answered,
  // `toggle()` sees another current room and stores nothing.
  chat.subscriptions.enter(new ChannelListRecords({ id: 6, name: 'Slots' }))
  answer()
  await subscribing
  expect([storedChannelInfo().channelId, chat.subscriptions.isSubscribed]).toEqual([6, false])
})

test.each([
  ['was refused', true],
  ['was done although its answer got lost', false],
])('a change of the subscription that %s is shown correctly', async (_, isStillThere) => {
  const channel = WebSocketManager.instace
  const [leave, join] = [vi.spyOn(channel, 'unSucribeChannel'), vi.spyOn(channel, 'subcribeChannel')]
  vi.spyOn(ChatMessageRepository, 'unsubscribeChannel').mockRejectedValue(new NotSuccessException(500, 'No'))
  // This list decides the outcome: after an error, `_change()` looks whether the channel is still
  // in it. If so, the error is shown; if not, the unsubscription counts as done.
  const records = isStillThere ? [new ChannelListRecords({ id: chat.channelId })] : []
  vi.spyOn(ChatMessageRepository, 'subscribeChannelList').mockResolvedValue(
    new ChannelRecordsBean({ records }),
  )
  const toast = vi.spyOn(KxToastWidget, 'showError').mockClear().mockReturnValue()
  chat.state.subscribedChannels = [new ChannelListRecords({ id: chat.channelId })]
  leave.mockClear()
  join.mockClear()
  await chat.subscriptions.toggle()
  expect([chat.subscriptions.isSubscribed, leave.mock.calls, join.mock.calls]).toEqual([isStillThere, [], []])
  expect(toast).toHaveBeenCalledTimes(isStillThere ? 1 : 0)
})
