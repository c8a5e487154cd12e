import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { soon } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { addRoutes } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'

declare module '@/kernel/navigator' {
  interface Routes {
    '/chat_page': NoArguments
    /** Closes with "success" once the operator has the report. */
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

function muteChanged() {
  if (locator.isRegistered('MessageInputController'))
    void locator.find('MessageInputController').checkBanned()
}
function managersChanged() {
  if (locator.isRegistered('ChatController')) void locator.find('ChatController').getChatManagerData()
}
onPush({
  push_mute: muteChanged,
  push_unmute: muteChanged,
  push_channel_manager: managersChanged,
  push_channel_manager_all: managersChanged,
})
