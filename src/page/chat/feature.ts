/*
 * Connects the chat to the router and to the server's pushes. The two `declare module` blocks only
 * add types; the calls of `addRoutes` and `onPush` do the work once, when the module is first
 * imported. The pushes about mutes and managers carry no data into the chat: each makes a
 * controller ask the server again.
 */
import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'

declare module '@/kernel/navigator' {
  interface Routes {
    '/chat_page': NoArguments
    /** Reports a message to the operator. The page closes with "success" once the server has accepted the report. */
    '/chat_report': { message: ChatMessageBean }
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_mute: unknown
    push_unmute: unknown
    push_channel_manager: unknown
    push_channel_manager_all: unknown
  }
}

addRoutes({
  '/chat_page': { view: soon(() => import('./chat_page.vue')) },
  '/chat_report': { view: () => import('./report/chat_report_page.vue') },
})

/**
 * The push may come while no input bar is registered. Then nothing is reloaded.
 */
function reloadMute() {
  if (locator.isRegistered('MessageInputController'))
    void locator.find('MessageInputController').checkBanned()
}
function reloadManagers() {
  if (locator.isRegistered('ChatController')) void locator.find('ChatController').getChatManagerData()
}
onPush({
  push_mute: reloadMute,
  push_unmute: reloadMute,
  push_channel_manager: reloadManagers,
  push_channel_manager_all: reloadManagers,
})
