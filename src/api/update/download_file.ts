import { logger, LogLevel } from '@/kernel/logger'
import { documents } from '@/platform/files'
import { putInPlace } from '@/platform/put_in_place'

/** A download is cancelled when no data has arrived for this long. */
const STALL_LIMIT = 60_000

/**
 * Downloads a file to `path` in the app's documents, without the session's headers and cookies. The file appears
 * there only when it is complete. Returns `path`, or `null` if the download failed or was cancelled.
 */
export async function downloadFile(
  address: string,
  path: string,
  cancel: AbortController,
  onProgress: (part: number) => void = () => {},
): Promise<string | null> {
  const unfinished = `${path}.part`
  const shown = address.split('?')[0]
  let stalled = setTimeout(() => cancel.abort(), STALL_LIMIT)
  try {
    const answer = await fetch(new URL(address).href, {
      // After a damaged download, the browser's cache would return the damaged copy again.
      cache: 'no-store',
      credentials: 'omit',
      signal: cancel.signal,
    })
    // Public Wi-Fi networks answer any request with their own login page until the player has logged in there. Such a
    // page isn't the requested file.
    const isPage = answer.headers.get('Content-Type')?.startsWith('text/html')
    if (!answer.ok || isPage) throw new Error(`Status ${answer.status}${isPage ? ', a page' : ''}`)
    const total = Number(answer.headers.get('Content-Length'))
    let loaded = 0
    const progress = new TransformStream<Uint8Array>({
      transform(part, onwards) {
        clearTimeout(stalled)
        stalled = setTimeout(() => cancel.abort(), STALL_LIMIT)
        loaded += part.length
        if (total) onProgress(Math.min(1, loaded / total))
        onwards.enqueue(part)
      },
    })
    const data = await new Response(answer.body?.pipeThrough(progress)).blob()
    clearTimeout(stalled)
    if (!data.size) throw new Error('It is empty')
    await documents.write(unfinished, data)
    cancel.signal.throwIfAborted()
    await putInPlace(unfinished, path)
    logger.log(LogLevel.i, `Downloaded ${shown} to ${path}`)
    return path
  } catch (error) {
    const end = cancel.signal.aborted ? 'cancelled' : 'failed'
    logger.log(LogLevel.w, `Download ${end}: ${shown}: ${String(error)}`)
    return null
  } finally {
    clearTimeout(stalled)
    await documents.remove(unfinished).catch(() => {})
  }
}
