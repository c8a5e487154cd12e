import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { ChatCommandBean } from '@/api/chat/chat_beans'
import { ChatShortcutRequest } from '@/api/chat/chat_shortcut_request'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller, returnController } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { NetworkErrorType } from '@/network/response'
import { toBetDialog } from '../cards/to_bet_dialog'
import { ChatShortcutController } from './chat_shortcut_controller'
import { openGiveTip, openMoneyRain } from './money/open_money'

vi.mock('../cards/to_bet_dialog')
vi.mock('./money/open_money')

/**
 * An empty `paramTip` makes a plain command, which matches by its beginning alone. With a
 * `paramTip`, the second word of the text is the argument.
 */
const row = (name: string, serialNum: number, paramTip = '') =>
  new ChatCommandBean({ name, serialNum, paramTip })
class Input extends Controller {
  channelId = 1
  inputText = ''
  isBanned = false
  setTextReplaceAll = (text: string) => (this.inputText = text)
}
class Chat extends Controller {
  state = {}
}

let input: Input
let shortcut: ChatShortcutController
const toasts = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
const soon = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
const list = vi.spyOn(ChatShortcutRequest, 'fetchChatCmdList')

beforeEach(async () => {
  // Forgets earlier calls but keeps the stubbed toasts, so that counts such as
  // `toHaveBeenCalledOnce` begin at zero.
  vi.clearAllMocks()
  list.mockResolvedValue([
    row('rain', 1),
    row('tip', 3, '[username]'),
    row('bet', 2, '[bet ID]'),
    row('user', 2, '[username]'),
    row('dance', 0),
  ])
  // The input must be registered first, because the shortcut controller looks it up while it is
  // being constructed.
  input = locator.put('MessageInputController', () => new Input() as never) as unknown as Input
  shortcut = locator.put('ChatShortcutController', () => new ChatShortcutController())
  // The list loads asynchronously. With an empty field no name is filtered out, so five entries
  // mean that loading is done.
  await vi.waitFor(() => expect(shortcut.dataSource).toHaveLength(5))
})
afterEach(() => locator.clear())

test.each([
  ['/tip @IslaVerde 5', openGiveTip, [1, 'IslaVerde']],
  ['/tip', openGiveTip, [1, '']],
  ['/RAIN now', openMoneyRain, [1]],
  ['/bet sports:123', toBetDialog, ['sports:123', expect.any(Function)]],
  ['/bet', toBetDialog, ['']],
  ['/user', toasts, ['chat_player_not_found']],
  ['/dance', soon, ['chat_multiple_coming_soon']],
])('"%s" runs as a command, and isn’t sent as a message', (text, run, about) => {
  expect(shortcut.validInputCommand(text)).toBe(true)
  // Comparing the whole call list also proves that the command ran exactly once.
  expect(vi.mocked<(...about: never[]) => unknown>(run).mock.calls).toEqual([about])
})

// The first doesn't begin with "/", the second names no known command, and "/bet @" has an empty
// argument once the "@" is removed.
test.each(['hello /rain', '/hello', '/bet @'])('"%s" is a message', (text) => {
  expect(shortcut.validInputCommand(text)).toBe(false)
})

test('"/user" opens the profile, unless the next message is being typed by then', async () => {
  vi.spyOn(ChatShortcutRequest, 'findByUsername').mockResolvedValue(7 as never)
  locator.put('ChatController', () => new Chat() as never)
  const open = vi.spyOn(navigator, 'toNamed').mockReturnValue(undefined as never)
  for (const typed of ['hello', '']) {
    shortcut.validInputCommand('/user IslaVerde')
    // The text counts when the search for the player has finished, not when the command starts:
    // "hello" stops the first profile from opening, and the emptied field lets the second one
    // open.
    input.inputText = typed
    await new Promise((done) => setTimeout(done))
    expect(open).toHaveBeenCalledTimes(typed ? 0 : 1)
  }
})

test('suggestions follow the typed text, and commands belong to the current room', async () => {
  const names = () => shortcut.isShowChatCmd && shortcut.dataSource.map(({ name }) => name)
  const shown = ['/', '/R', '/rain ', 'r'].map((text) => {
    input.inputText = text
    return names()
  })
  // Sorted by `serialNum`, highest first; "bet" and "user" both have 2 and keep the server's
  // order. "/rain " matches nothing because its trailing space is compared, too.
  expect(shown).toEqual([['tip', 'bet', 'user', 'rain', 'dance'], ['rain'], false, false])

  list.mockResolvedValue([row('rain', 1)])
  input.channelId = 2
  // Lets the room watcher run first. It closes the suggestions, and would remove a "/" typed
  // before it ran.
  await nextTick()
  input.inputText = '/'
  await vi.waitFor(() => expect(names()).toEqual(['rain']))
  expect(list).toHaveBeenLastCalledWith('2')
  shortcut.validInputCommand('/rain')
  expect(openMoneyRain).toHaveBeenCalledWith(2)
})

test('closed suggestions open again with the next letter, and a lone "/" is neither stored nor sent', async () => {
  const typed = (text: string) => {
    input.inputText = text
    return shortcut.isShowChatCmd
  }
  expect(typed('/ra')).toBe(true)
  // Only the suggestions close: `putAway` empties the field just for a lone "/", so "/ra" stays.
  shortcut.putAway()
  expect([input.inputText, shortcut.isShowChatCmd]).toEqual(['/ra', false])
  expect([typed('/r'), typed('/')]).toEqual([true, true])
  expect(shortcut.validInputCommand('/')).toBe(true)

  // A "/" that was left unsent in another room is removed when the player returns there.
  input.channelId = 2
  input.inputText = '/'
  // Room and text have both changed by the time the watcher runs, so it finds the "/" and removes
  // it.
  await nextTick()
  expect(input.inputText).toBe('')
})

test('a text that may be a command is not sent as a message before the commands have loaded', async () => {
  // Drops the controllers with the loaded list, so that the new one starts with a failing request.
  locator.clear()
  list.mockRejectedValue(NetworkErrorType.networkError.toException())
  locator.put('MessageInputController', () => new Input() as never)
  shortcut = locator.put('ChatShortcutController', () => new ChatShortcutController())
  const run = (text: string, isStillHere = true) => shortcut.runCommand(text, () => isStillHere)
  // `null` keeps the text in the field. "hello" needs no commands, so it is a message even now,
  // and only "/tip" causes a toast.
  expect(await run('/tip bob 100')).toBe(null)
  expect(await run('hello')).toBe(false)
  expect(toasts).toHaveBeenCalledOnce()

  list.mockResolvedValue([row('tip', 3, '[username]')])
  // The command doesn't run if the player has gone to another page meanwhile.
  expect(await run('/tip bob 100', false)).toBe(null)
  expect(await run('/tip bob 100')).toBe(true)
  expect(openGiveTip).toHaveBeenCalledExactlyOnceWith(1, 'bob')
  // Once the list is there, an unknown command is an ordinary message.
  expect(await run('/shrug')).toBe(false)

  // Fails once only, so the reload on return gets the list with "tip" again.
  list.mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  await shortcut.requestCmdList()
  returnController(shortcut)
  await vi.waitFor(() => expect(shortcut.viewState).toBe(ViewState.idle))
})
