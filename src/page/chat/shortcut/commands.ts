/*
 * Holds what the slash commands do, in two maps: one for commands that run as they are, one for
 * those that take an argument. The chat's controller looks a command up by its lower-case name and
 * runs it. The room comes as a function, so a command uses the room that is current when it runs.
 * Commands that wait for an answer check first whether the player is still there.
 */
import { ChatShortcutRequest } from '@/api/chat/chat_shortcut_request'
import { setIgnored } from '@/api/chat/ignoring'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { kxErrorMessage } from '@/network/response'
import { watchPlace } from '@/session/session'
import { toBetDialog } from '../cards/to_bet_dialog'
import { openGiveTip, openMoneyRain } from './money/open_money'

export type Command = (argument: string) => unknown

const ignore = (name: string) =>
  setIgnored(name, true, {
    onDone() {
      locator.find('ChatController').removeMessagesOf(name)
      KxToastWidget.showSuccess('common_multiple_successfully_blacklisted')
    },
  })

/**
 * Ignoring has taken the player's messages out of the chat, so undoing it requests the latest ones
 * again.
 */
const unignore = (name: string) =>
  setIgnored(name, false, {
    onDone() {
      void locator.find('ChatController').getLastMessageList()
      KxToastWidget.showSuccess('common_multiple_successfully_removed_blacklist')
    },
  })

/** Returns a check that is true until the player leaves the chat, or types something after his command. */
function watchTyping() {
  const isStillHere = watchPlace()
  // Any text in the field makes this false, so the command itself must be gone from the field by
  // then.
  return () => isStillHere() && !locator.find('MessageInputController').inputText
}

async function showUser(name: string, room: number) {
  // Taken before the request, so that it notices a player who leaves while the search runs. After
  // that, neither a result nor an error is shown.
  const isStillHere = watchTyping()
  try {
    const id = await ChatShortcutRequest.findByUsername(name)
    if (!isStillHere()) return
    if (!id) return KxToastWidget.showError('chat_player_not_found')
    navigator.toNamed('/personal_custom_page', {
      palyerId: id,
      chanenelId: room,
      isManage: locator.find('ChatController').state.isManage,
    })
  } catch (error) {
    if (isStillHere()) KxToastWidget.showError(kxErrorMessage(error))
  }
}

/** What each slash command does, by its name. */
export const commandsOf = (room: () => number) => ({
  plain: new Map<string, Command>([
    ['rain', () => openMoneyRain(room())],
    ['vip', () => navigator.toNamed('/vip_page')],
    ['bonus', () => navigator.toNamed('/bonus_center')],
    ['spin', () => navigator.toNamed('/turntable')],
    ['refer', () => navigator.toNamed('/refer_eran')],
  ]),
  withArgument: new Map<string, Command>([
    ['tip', (name) => openGiveTip(room(), name)],
    ['user', (name) => showUser(name, room())],
    ['bet', (bet) => toBetDialog(bet, watchTyping())],
    ['ignore', ignore],
    ['unignore', unignore],
  ]),
})
