import { watch } from 'vue'
import { EventBusUtils } from '@/kernel/event_bus'
import { reloadScreen } from '@/kernel/returns'
import { WebSocketManager } from '@/network/web_socket_manager'

/**
 * How many milliseconds to wait before a reload. The app often returns to the foreground and goes online almost at
 * the same time. Thanks to the delay, it then reloads only once.
 */
const RELOAD_DELAY = 300

/** Reloads what the pages show when the app is in the foreground or online again, because it has missed pushes. */
export function followReturns() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const reloadSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(() => void reloadScreen(), RELOAD_DELAY)
  }
  EventBusUtils.listen({ 'app-onResume': reloadSoon, network: reloadSoon })
  let wasConnected = false
  watch(
    () => WebSocketManager.instace.isConnected,
    (isConnected) => {
      if (isConnected && wasConnected) reloadSoon()
      wasConnected ||= isConnected
    },
  )
}
