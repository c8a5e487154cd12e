/*
 * Drives the one shared `WebSocketManager` over a real connection and steers the server through
 * `/operator/` requests. A spy on `PushLine.send` records outgoing messages in `sent`, while
 * `onFrame` collects the pushed test messages in `heard`. Each test starts with a line being
 * opened, and ends with a disconnect and a reset of the state that would otherwise reach the next
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { PushLine } from './push_line'
import { WebSocketManager } from './web_socket_manager'

// These tests use a real web socket connection to the fake casino server in `operator/`.

const channel = WebSocketManager.instace
const heard: unknown[] = []
const sent: unknown[] = []
/** Returns the messages that were sent since the last call. */
const said = () => sent.splice(0)
/**
 * While true, messages are recorded but not passed on, so the line looks open and gets no answers.
 */
let dead = false

vi.spyOn(console, 'debug').mockImplementation(() => {})
/**
 * Taken before the spy replaces it; otherwise the spy would call itself.
 */
const { send } = PushLine.prototype
vi.spyOn(PushLine.prototype, 'send').mockImplementation(function (this: PushLine, frame) {
  sent.push(JSON.parse(frame))
  if (!dead) send.call(this, frame)
})

const ask = (path: string, body: unknown = {}) =>
  fetch(path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
const push = (payload: unknown, more = {}) =>
  ask('/operator/push', { type: 'for_this_test', payload, ...more })
const connected = () => vi.waitFor(() => expect(channel.isConnected).toBe(true))
const lost = () => vi.waitFor(() => expect(channel.isConnected).toBe(false))

const player = { token: 'secret', playId: 7 }
const init = (payload: object) => ({ type: 'connection_init', payload })
const room = { type: 'subscribe_chat_room', keys: ['999999'] }

beforeEach(async () => {
  WebSocketManager.onFrame = ({ type, payload }) => {
    if (type === 'for_this_test') heard.push(payload)
  }
  channel.init()
})
afterEach(async () => {
  channel.disconnect()
  // A disconnect keeps the login and the room, so the next test's connection would send them
  // again.
  Object.assign(channel, { initPayload: {}, channelKey: '' })
  heard.length = sent.length = 0
})

test('a line that drops comes back, and is told again who plays and in which room', async () => {
  // The line is still opening, so these two calls send nothing themselves. `_opened()` sends the
  // stored login and room, which is why each is recorded once.
  void channel.sendAccessToken(player)
  channel.subcribeChannel('999999')
  await connected()
  expect(said()).toEqual([init(player), room])
  await ask('/operator/drop_lines')
  // Wait for the loss first: `connected()` would pass at once on the old line.
  await lost()
  await connected()
  expect(said()).toEqual([init(player), room])
  await push('after the drop')
  await vi.waitFor(() => expect(heard).toEqual(['after the drop']))
})

// A lost line keeps its unhandled messages; `disconnect()` discards them.
test('what the server says right before it drops the line is heard', async () => {
  await connected()
  await push('goodbye')
  await ask('/operator/drop_lines')
  await lost()
  await vi.waitFor(() => expect(heard).toEqual(['goodbye']))
})

test('a guest names the site once, even if the line was not up yet', async () => {
  void channel.sendPlatformInfo({ tid: 10 })
  await connected()
  expect(said()).toEqual([init({ tid: 10 })])
  await ask('/operator/drop_lines')
  await lost()
  await connected()
  // The site was cleared once it was sent, so the new line has nothing to repeat.
  expect(said()).toEqual([])
})

test('a logout and a login within a second end in one line, that of the new player', async () => {
  void channel.sendAccessToken(player)
  await connected()
  said()
  // This goes out on the open line as `init({})`. The next login falls on a line that is still
  // opening, so it is stored and sent when the last connection opens.
  void channel.sendAccessToken({})
  channel.disconnect()
  channel.init()
  void channel.sendAccessToken({ token: 'other' })
  if (!channel.isConnected) {
    channel.disconnect()
    channel.reconnect()
  }
  await connected()
  expect(said()).toEqual([init({}), init({ token: 'other' })])
  await push('once')
  await push('done')
  await vi.waitFor(() => expect(heard).toEqual(['once', 'done']))
})

test('a line that died while the phone slept is noticed by its silence, if it ever answered a ping', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'] })
  try {
    // The line from `beforeEach` was started with real timers. This replaces it with one whose
    // heartbeat and time-outs are fake.
    channel.init()
    await connected()
    dead = true
    // The ping at about 20 seconds gets lost, but no ping was ever answered, so no answer timer
    // starts. The ping at 40 seconds gets through, and its answer switches the check on.
    await vi.advanceTimersByTimeAsync(35_000)
    expect(channel.isConnected).toBe(true)
    dead = false
    await vi.advanceTimersByTimeAsync(5_000)
    expect(said()).toEqual([{ type: 'ping' }, { type: 'ping' }])
    await push('still there')
    await vi.waitFor(() => expect(heard).toEqual(['still there']))
    await vi.advanceTimersByTimeAsync(15_000)
    expect(channel.isConnected).toBe(true)
    dead = true
    // The ping at about 60 seconds goes unanswered, so the line is dropped 10 seconds later.
    await vi.advanceTimersByTimeAsync(15_000)
    expect(channel.isConnected).toBe(false)
    await connected()
  } finally {
    dead = false
    vi.useRealTimers()
  }
})

test('a line that is being made is left alone; one that never opens is given up, and holds up no other', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'] })
  try {
    const { serverUrl } = channel
    channel.serverUrl = serverUrl.replace('/api/websocket', '/never_answered')
    channel.disconnect()
    channel.reconnect()
    await vi.advanceTimersByTimeAsync(1000)
    channel.serverUrl = serverUrl
    // Ignored, because a line is already opening. Otherwise a connection to the restored address
    // would be up within the next five seconds.
    channel.reconnect()
    await vi.advanceTimersByTimeAsync(5000)
    expect(channel.isConnected).toBe(false)
    // Together with the 5 seconds above this reaches the 20-second opening limit, which starts a
    // new connection to the restored address.
    await vi.advanceTimersByTimeAsync(15_000)
    await connected()
  } finally {
    vi.useRealTimers()
  }
})

test('a burst of 1,000 frames arrives whole, while the page goes on drawing', async () => {
  await connected()
  let sinceDrawn = 0
  let most = 0
  let drawing = requestAnimationFrame(function draw() {
    sinceDrawn = 0
    drawing = requestAnimationFrame(draw)
  })
  WebSocketManager.onFrame = ({ type, payload }) => {
    if (type !== 'for_this_test') return
    // Keeps the page busy for half a millisecond per message, so an 8 ms slice holds about 16 of
    // the 1,000. The limit of 50 leaves room for slow frames.
    for (const end = performance.now() + 0.5; performance.now() < end;);
    heard.push(payload)
    most = Math.max(most, ++sinceDrawn)
  }
  await push('frame', { times: 1000 })
  await vi.waitFor(() => expect(heard.length).toBe(1000))
  cancelAnimationFrame(drawing)
  expect(most).toBeLessThan(50)
})

test('a page that is hidden before its next frame still hears', async () => {
  await connected()
  // The callback is never run, so the message stays queued until the page's visibility changes.
  const frames = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0)
  const hidden = vi.spyOn(document, 'hidden', 'get')
  try {
    await push('meanwhile')
    await vi.waitFor(() => expect(frames).toHaveBeenCalled())
    hidden.mockReturnValue(true)
    document.dispatchEvent(new Event('visibilitychange'))
    expect(heard).toEqual(['meanwhile'])
  } finally {
    frames.mockRestore()
    hidden.mockRestore()
  }
})

test('what a logout finds still waiting reaches nobody', async () => {
  await connected()
  WebSocketManager.onFrame = ({ type, payload }) => {
    if (type !== 'for_this_test') return
    heard.push(payload)
    // Empties the queue from inside the loop that is reading it, so the loop ends after this
    // message and the other 49 are dropped.
    channel.disconnect()
  }
  await push('for the one who left', { times: 50 })
  await vi.waitFor(() => expect(heard).not.toEqual([]))
  expect(heard).toHaveLength(1)
})
