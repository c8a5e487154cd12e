/*
 * Renders the real message list in a box of fixed size, feeds it numbered messages through the
 * chat controller, and measures where the rows stand. Since the list adds its rows over several
 * frames, the tests wait for frames or poll before they measure. `said` numbers the messages and
 * keeps counting from test to test, so expectations are relative to it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ChatMessageBean, ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { scrolling } from '@/common/lists/scrolling'
import { ViewState } from '@/common/status/view_state'
import { locator } from '@/kernel/locator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ChatController } from '../chat_controller'
import MessageList from './message_list.vue'

let chat: ChatController
let list: HTMLElement
let said = 0

/**
 * The default sender, player 8, is somebody else; the tests log in as player 7.
 */
const say = (text = `message ${++said}`, playerId = '8') =>
  chat.addReceiverMessage(
    Object.assign(new ChatMessageBean(), { text, utcTime: said, user: new ChatUser({ playerId }) }),
  )
const frames = async (count: number) => {
  for (let i = 0; i < count; i++) await new Promise(requestAnimationFrame)
}
/**
 * The list rests at 0 with the newest message in view, and `scrollTop` becomes negative on the way
 * up, hence the absolute value.
 */
const offset = () => Math.round(Math.abs(list.scrollTop))
const newest = () => list.querySelector('.rows')!.lastElementChild!
const placeOf = (text: string) =>
  [...list.querySelectorAll('p')].find((row) => row.textContent === text)!.getBoundingClientRect().top

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // This request never answers, so no history mixes with the messages from `say`. The view state
  // is therefore set by hand below.
  vi.spyOn(ChatMessageRepository, 'getLastMessageList').mockReturnValue(new Promise(() => {}))
  session.user = new UserModel({ id: 7, token: 'mara' })
  chat = locator.put('ChatController', () => new ChatController())
  chat.viewState = ViewState.idle
  chat.isFirstLoad = false
  for (let i = 0; i < 150; i++) say()
  const { container } = await render(MessageList, { props: { chat } })
  Object.assign(container.style, { position: 'fixed', inset: '0 0 auto', height: '600px' })
  list = container.querySelector('.message-list')!
  // Gives the list time to build up its rows, of which it adds only a few per frame.
  await frames(30)
})
afterEach(() => locator.clear())

test('while older messages are read, the list doesn’t move, and no new message is lost', async () => {
  expect(newest().textContent).toContain(`message ${said}`)
  list.scrollTop = -400
  await frames(20)
  // Remembers a row near the newest ones; its place on the screen shows whether the text has
  // moved.
  const text = `message ${said - 8}`
  const before = placeOf(text)
  for (let i = 0; i < 120; i++) say()
  await frames(5)
  expect(placeOf(text)).toBe(before)

  const [count] = document.querySelectorAll<HTMLElement>('.scroll-to-bottom')
  // The 120 waiting messages exceed what the button counts, so it shows "99+".
  expect(count!.textContent).toBe('99+')
  count!.click()
  await vi.waitFor(() => expect([offset(), chat.state.autoScrolling]).toEqual([0, false]))
  await vi.waitFor(() => expect(newest().textContent).toContain(`message ${said}`))
  expect(document.querySelector('.scroll-to-bottom')).toBe(null)
  // The list has jumped to the newest messages. The messages that it has skipped are then added above them.
  await vi.waitFor(() => {
    const shown = [...list.querySelectorAll('p')].map((row) => Number(row.textContent!.split(' ')[1]))
    expect(shown.length).toBeGreaterThan(15)
    // The numbers must run without a gap up to the newest: with 16 rows and 270 messages said,
    // from 255 to 270.
    expect(shown).toEqual(shown.map((_, i) => said - shown.length + 1 + i))
  })
})

test('in a busy room old rows are removed, and the list doesn’t move after scrolling up', async () => {
  const talk = async (count: number) => {
    for (let i = 0; i < count; i++) {
      // Four messages per frame are more than the list adds at once, so it has to skip some to
      // keep up.
      for (let each = 0; each < 4; each++) say()
      await frames(1)
    }
  }
  await talk(60)
  // 240 messages have arrived on top of the first 150, yet only a few dozen rows may remain.
  expect(list.querySelectorAll('article').length).toBeLessThan(50)

  list.scrollTop = -300
  await talk(5)
  const row = [...list.querySelectorAll('article')].find((one) => one.getBoundingClientRect().top > 0)!
  const { top } = row.getBoundingClientRect()
  // New rows are held back during scrolling anyway. Only after it has ended do the next 40
  // messages show that reading alone holds them back too.
  await vi.waitFor(() => expect(scrolling.value).toBe(false), 5000)
  await talk(10)
  expect([offset(), row.getBoundingClientRect().top]).toEqual([300, top])
})

test('a new message slides in from below; the player’s own one scrolls the list down', async () => {
  const text = `message ${said}`
  const before = placeOf(text)
  const animate = vi.spyOn(Element.prototype, 'animate')
  say()
  const growth = await vi.waitUntil(() => animate.mock.results[0]?.value as Animation)
  // Stops the animation at its first moment, when the older row must still be at its old place.
  // Once finished, that row must have moved up by exactly the height of the new one.
  growth.pause()
  growth.currentTime = 0
  expect(placeOf(text)).toBeCloseTo(before, 0)
  growth.finish()
  expect(newest().textContent).toContain(`message ${said}`)
  expect(placeOf(text)).toBeCloseTo(before - newest().getBoundingClientRect().height, 0)

  list.scrollTop = -400
  await frames(3)
  // Player 7 is the logged-in one, so this message brings the list back to 0 although it was
  // scrolled up.
  say('my own', '7')
  await vi.waitFor(() => expect([offset(), newest().textContent]).toEqual([0, 'my own']))
})

test('the list stays at the newest message when the keyboard opens', async () => {
  // Halves the visible height, as an opening keyboard would.
  list.parentElement!.style.height = '300px'
  await frames(2)
  expect(newest().getBoundingClientRect().bottom).toBeLessThanOrEqual(300)
})

test('a mention counts only with the whole name', async () => {
  session.user = new UserModel({ id: 7, token: 'mara', username: 'Mara' })
  for (const text of ['@Mara, hello', '@Mara88 hello', '@Mara你好']) say(text)
  const marked = () => [...list.querySelectorAll('mark')].map((mark) => mark.parentElement!.textContent)
  await vi.waitFor(() => expect(newest().textContent).toContain('你好'))
  expect(marked()).toEqual(['@Mara, hello', '@Mara你好'])
})
