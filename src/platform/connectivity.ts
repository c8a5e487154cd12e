import { onScopeDispose } from 'vue'
import { isNative } from './native'

export type Connection = 'none' | 'wifi' | 'mobile' | 'other'

const browserConnection = (): Connection[] => [navigator.onLine ? 'other' : 'none']
const nativeConnection = (type: string): Connection[] => [
  type === 'cellular' ? 'mobile' : type === 'unknown' ? 'other' : (type as Connection),
]

/** The connections that are up, or `none` alone. */
export async function connections(): Promise<Connection[]> {
  if (!isNative) return browserConnection()
  const { Network } = await import('@capacitor/network')
  return nativeConnection((await Network.getStatus()).connectionType)
}

/** Until the page or the controller ends in whose set-up this is called, or the returned function is. */
export function onConnections(changed: (now: Connection[]) => void): () => void {
  const stop = followConnections(changed)
  onScopeDispose(stop, true)
  return stop
}

/** The same for the one moment at which there is a line again. */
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
    const tell = () => changed(browserConnection())
    addEventListener('online', tell)
    addEventListener('offline', tell)
    return () => {
      removeEventListener('online', tell)
      removeEventListener('offline', tell)
    }
  }
  const handle = import('@capacitor/network').then(({ Network }) =>
    Network.addListener('networkStatusChange', ({ connectionType }) =>
      changed(nativeConnection(connectionType)),
    ),
  )
  return () => void handle.then((listener) => listener.remove())
}

/** Whether only what is needed should be fetched: the player saves data, or the line is slow. */
export function isLineSpared(): boolean {
  const { saveData = false, effectiveType = '' } =
    (navigator as { connection?: { saveData?: boolean; effectiveType?: string } }).connection ?? {}
  return saveData || effectiveType.endsWith('2g')
}
