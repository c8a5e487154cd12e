import { isNative } from './native'

/** Gives what tells the other tabs of the browser something, and hears what they tell. A package is alone. */
export function betweenTabs<T>(topic: string, heard: (told: T) => void): (told: T) => void {
  if (isNative || !globalThis.document) return () => {}
  const tabs = new BroadcastChannel(topic)
  tabs.onmessage = ({ data }: MessageEvent<T>) => heard(data)
  return (told) => tabs.postMessage(told)
}
