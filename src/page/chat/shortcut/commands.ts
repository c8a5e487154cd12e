import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { ChatShortcutRequest } from '@/api/chat/chat_shortcut_request'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { kxErrorMessage } from '@/network/response'
import { toBetDialog } from '../cards/to_bet_dialog'
import { openGiveTip, openMoneyRain } from './money/open_money'

export type Command = (argument: string) => unknown

/** Tells what the server says when it refuses. */
async function tell(work: Promise<unknown>, done: string) {
  try {
    await work
    KxToastWidget.showSuccess(done)
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
  }
}

async function ignore(name: string) {
  await ChatMessageRepository.chatIgnore(name)
  locator.find('ChatController').removeMessagesOf(name)
}

async function unignore(name: string) {
  await ChatMessageRepository.chatUnIgnore(name)
  void locator.find('ChatController').getLastMessageList()
}

async function showUser(name: string, room: number) {
  try {
    const id = await ChatShortcutRequest.findByUsername(name)
    if (!id) return KxToastWidget.showError('chat_player_not_found')
    navigator.toNamed('/personal_custom_page', {
      palyerId: id,
      chanenelId: room,
      isManage: locator.find('ChatController').state.isManage,
    })
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
  }
}

/** What the app can do, by the words that the server may offer. */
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
    ['bet', (bet) => toBetDialog(bet)],
    ['ignore', (name) => tell(ignore(name), 'common_multiple_successfully_blacklisted')],
    ['unignore', (name) => tell(unignore(name), 'common_multiple_successfully_removed_blacklist')],
  ]),
})
