/*
 * Feeds raw rows to `readHistory` and checks what comes out: which rows are dropped, when a bet is
 * held back, which kind a message gets and how a GIF's id enters its address. The helper `message`
 * builds a valid row, and a test overrides just the fields it is about.
 */
import { expect, test, vi } from 'vitest'
import { settings } from '@/platform/settings'
import { MessageType } from './chat_message_bean'
import { readHistory } from './read_message'

/**
 * `more` is spread last, so it can replace a field of the payload, such as `createTime`.
 */
const message = (type: string, data: object = {}, more: object = {}) => ({
  type,
  payload: { createTime: '2026-03-05 14:07:09', playerId: 7, data: { type, ...data }, ...more },
})
/**
 * `endTime` is in whole seconds, because `isRunning` refuses a fraction and multiplies by 1000.
 */
const inSeconds = (seconds: number) => JSON.stringify({ endTime: Math.floor(Date.now() / 1000) + seconds })

test('messages that cannot be read are left out', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const rows = [
    message('chat_message_text', { message: 'one' }),
    message('chat_message_text', { message: 'no time' }, { createTime: null }),
    message('chat_message_text', { message: 2 }),
    message('chat_game_bet', { gameCode: '2028', betInfo: '{"endTime":"soon"}' }),
    { type: 'chat_tip' },
    null,
    message('chat_message_text', { message: 'two' }, { headImg: '/me.svg' }),
  ]
  // Five of the seven rows drop out: one has no time, one has a number as its text, "soon" is no
  // whole number, and two have no payload.
  const read = readHistory(rows)
  expect(read.map(({ text }) => text)).toEqual(['one', 'two'])
  // The number 7 has become a text, and `headImg` has filled in for the absent `playerHeadImg`.
  expect(read[1]!.user).toMatchObject({ playerId: '7', playerHeadImg: '/me.svg' })
})

test('a bet in a live game is held back until its round has ended', () => {
  const shown = (gameCode: unknown, betInfo?: string) =>
    readHistory([message('chat_game_bet', { gameCode, betInfo })]).length === 1
  expect(shown('2028', inSeconds(60))).toBe(false)
  // The code may also come as a number; `isRunning` turns it into text before the lookup.
  expect(shown(2040, inSeconds(60))).toBe(false)
  expect(shown('2028', inSeconds(-60))).toBe(true)
  // Without details the bet counts as ended, since `readHistory` passes false for `withoutInfo`.
  expect(shown('2028')).toBe(true)
  expect(shown('1000', inSeconds(60))).toBe(true)
})

// "GIF:ab" has exactly the 6 characters that capitals need, "GIF:" only 4; the small "gif:" has no
// minimum. An unknown type keeps the kind that the bean already had.
test.each([
  ['chat_message_text', 'gif:', MessageType.gif],
  ['chat_message_text', 'GIF:ab', MessageType.gif],
  ['chat_message_text', 'GIF:', MessageType.text],
  ['chat_message_text', 'my gif: this', MessageType.text],
  ['chat_gif', 'anything', MessageType.gif],
  ['chat_rain', '', MessageType.rain],
  ['chat_of_tomorrow', 'hi', MessageType.text],
])('%s "%s" is shown as %s', (type, text, kind) =>
  expect(readHistory([message(type, { message: text })])[0]!.messageType).toBe(kind),
)

// `encodeURIComponent` leaves dots as they are and throws on half a surrogate pair, so both have
// to become "_" before it runs.
test.each([
  ['gif:a1:34', 'a1'],
  ['gif:../../login?x=1#', '..%2F..%2Flogin%3Fx%3D1%23'],
  ['gif:..', '_'],
  ['gif:\ud800', '_'],
])('the id of %j is a single segment of the path', (text, step) =>
  expect(readHistory([message('chat_message_text', { message: text })])[0]!.getGifUrl()).toBe(
    `${settings.gifMedia}/media/${step}/giphy.webp`,
  ),
)
