import { isNative } from './native'

/**
 * Returns a function that sends messages to the app's other browser tabs. `received` is called with the messages of
 * the other tabs. On Android there are no tabs, so nothing happens.
 */
export function betweenTabs<T>(topic: string, received: (message: T) => void): (message: T) => void {
  if (isNative || !globalThis.document) return () => {}
  const tabs = new BroadcastChannel(topic)
  tabs.onmessage = ({ data }: MessageEvent<T>) => received(data)
  return (message) => tabs.postMessage(message)
}
