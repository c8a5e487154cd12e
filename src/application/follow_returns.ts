import { watch } from 'vue'
import { EventBusUtils } from '@/kernel/event_bus'
import { returned } from '@/kernel/returns'
import { WebSocketManager } from '@/network/web_socket_manager'

/** The app's front and the line often come back together. */
const TOGETHER = 300

/** Pages ask anew when the app is in front again or the line back; pushes that went out meanwhile are lost. */
export function followReturns() {
  let asked: ReturnType<typeof setTimeout> | undefined
  const ask = () => {
    clearTimeout(asked)
    asked = setTimeout(() => void returned(), TOGETHER)
  }
  EventBusUtils.listen({ 'app-onResume': ask, network: ask })
  let wasConnected = false
  watch(
    () => WebSocketManager.instace.isConnected,
    (isConnected) => {
      if (isConnected && wasConnected) ask()
      wasConnected ||= isConnected
    },
  )
}
