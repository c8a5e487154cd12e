import { text } from '@/kernel/record'
import { callApi } from '@/network/call_api'
import { onServer } from '@/platform/address'

const [KB, MB] = [1024, 1024 * 1024]
export const MAX_SIZE = 5 * MB
/**
 * How long an upload may go without progress before it fails. Android reports no progress, so this has to be enough
 * for a whole picture on a slow connection.
 */
const STALL_LIMIT = 5 * 60_000

/** Upload progress of a picture, such as "1.20MB" and "47.12%". */
export interface Loading {
  descr: string
  percent: string
}
export const NOTHING_LOADED: Loading = { descr: '0.0B', percent: '0.00%' }

export function sizeText(bytes: number): string {
  if (bytes >= MB) return `${(bytes / MB).toFixed(2)}MB`
  return bytes >= KB ? `${(bytes / KB).toFixed(2)}KB` : `${bytes}B`
}

export const handleLoadingDescr = (total: number, done: number): Loading => ({
  descr: sizeText(done),
  percent: `${(total ? (done / total) * 100 : 0).toFixed(2)}%`,
})

/** Why a file cannot be uploaded; `null` when it can. */
export function pictureFault(name: string, size: number): string | null {
  const extension = name.slice(name.lastIndexOf('.') + 1).toLowerCase()
  if (!['png', 'jpg', 'jpeg', 'pdf'].includes(extension)) return 'auth_file_format_error'
  return size > MAX_SIZE ? 'auth_file_size_error' : null
}

/** Uploads a picture of a document and returns its address on the server. */
export async function uploadImage(
  picture: Blob,
  name: string,
  onLoading?: (loading: Loading) => void,
): Promise<string> {
  const data = new FormData()
  data.append('file', new Blob([picture], { type: 'application/octet-stream' }), name)
  const answer = await callApi('/api/web/hall/uploadImage', {
    data,
    stallLimit: STALL_LIMIT,
    onSendProgress: (sent, total) => onLoading?.(handleLoadingDescr(total, sent)),
  })
  const url = text(answer.url, 'url')
  if (!url) throw new TypeError('The picture has no address')
  // Reports 100 % at the end, because Android's HTTP client reports no progress during the upload.
  onLoading?.(handleLoadingDescr(picture.size, picture.size))
  return url
}

/** The size of an uploaded picture in bytes; 0 if it can't be found out. */
export async function getImageFileSizeFromUrl(address: string): Promise<number> {
  try {
    const answer = await fetch(onServer(address), { method: 'HEAD', credentials: 'omit' })
    return answer.ok ? Number(answer.headers.get('Content-Length')) || 0 : 0
  } catch {
    return 0
  }
}
