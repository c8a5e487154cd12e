import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { coming } from '@/common/page/coming'
import { locator } from '@/kernel/locator'
import { addRoutes, type NoArguments } from '@/kernel/navigator'
import { onPush } from '@/network/pushes'

declare module '@/kernel/navigator' {
  interface Routes {
    '/chat_page': NoArguments
    '/chat_report': { message: ChatMessageBean }
  }
}

addRoutes({ '/chat_page': { view: () => import('./chat_page.vue') }, '/chat_report': coming })

function muteChanged() {
  if (locator.isRegistered('MessageInputController'))
    void locator.find('MessageInputController').checkBanned()
}
onPush({ push_mute: muteChanged, push_unmute: muteChanged })
