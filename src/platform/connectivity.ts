import { onScopeDispose } from 'vue'
import { isNative } from './native'

export type Connection = 'none' | 'wifi' | 'mobile' | 'other'

const browserConnection = (): Connection[] => [navigator.onLine ? 'other' : 'none']
const nativeConnection = (type: string): Connection[] => [
  type === 'cellular' ? 'mobile' : type === 'unknown' ? 'other' : (type as Connection),
]

/** The active connections, or only `none` if the device is offline. */
export async function connections(): Promise<Connection[]> {
  if (!isNative) return browserConnection()
  const { Network } = await import('@capacitor/network')
  return nativeConnection((await Network.getStatus()).connectionType)
}

/**
 * Calls `changed` whenever the connections change, until the calling page or controller ends or the returned function
 * is called.
 */
export function onConnections(changed: (now: Connection[]) => void): () => void {
  const stop = followConnections(changed)
  onScopeDispose(stop, true)
  return stop
}

/** Calls `work` once, as soon as the device is online again. The returned function cancels that. */
export function onceConnected(work: () => void): () => void {
  const stop = onConnections(([first]) => {
    if (first === 'none') return
    stop()
    work()
  })
  return stop
}

function followConnections(changed: (now: Connection[]) => void): () => void {
  if (!isNative) {
    const report = () => changed(browserConnection())
    addEventListener('online', report)
    addEventListener('offline', report)
    return () => {
      removeEventListener('online', report)
      removeEventListener('offline', report)
    }
  }
  const handle = import('@capacitor/network').then(({ Network }) =>
    Network.addListener('networkStatusChange', ({ connectionType }) =>
      changed(nativeConnection(connectionType)),
    ),
  )
  return () => void handle.then((listener) => listener.remove())
}

/** Whether to load only what is necessary, because the player wants to save data or the connection is slow. */
export function shouldSaveData(): boolean {
  const { saveData = false, effectiveType = '' } =
    (navigator as { connection?: { saveData?: boolean; effectiveType?: string } }).connection ?? {}
  return saveData || effectiveType.endsWith('2g')
}
