import { CapacitorHttp } from '@capacitor/core'
import { base64 } from '@/platform/files'
import { isNative } from '@/platform/native'

/** A request on its way out. */
export interface Outgoing {
  readonly method: string
  readonly url: string
  readonly headers: Record<string, string>
  /** A multipart form brings its own content type. */
  readonly body: string | FormData
}

export interface TransferOptions {
  onSendProgress?: (sent: number, total: number) => void
  /** After how many milliseconds without any movement it is given up. Android tells of none while it sends. */
  stallLimit?: number
}

type Failure = 'ERR_NETWORK' | 'ERR_CANCELED' | 'ERR_BAD_REQUEST' | 'ERR_BAD_RESPONSE'

/** No answer came, or one with a bad status. */
export class TransferError extends Error {
  constructor(
    readonly code: Failure,
    readonly status = 0,
  ) {
    super(code)
  }
}

/** A request is given up when nothing has moved for this long, however long it takes in all. */
const STALL_LIMIT = 30_000
/** Android tries each address of a server for so long. */
const CONNECT_LIMIT = 15_000
/** Found in the names of some phones. */
const UNFIT_FOR_HEADERS = /[^\t -~\x80-\xff]/g

/** Sends a request with the site's cookies and waits for its answer. */
export async function transfer(outgoing: Outgoing, options: TransferOptions = {}) {
  const headers = Object.entries(outgoing.headers)
  const request = {
    ...outgoing,
    headers: Object.fromEntries(headers.map(([name, text]) => [name, text.replace(UNFIT_FOR_HEADERS, '')])),
  }
  const answer = await (isNative ? sendNatively : send)(request, options)
  const { status } = answer
  if (status < 200 || status > 299)
    throw new TransferError(status < 500 ? 'ERR_BAD_REQUEST' : 'ERR_BAD_RESPONSE', status)
  return answer
}

/**
 * Android goes on with whatever its page has given up. So only its own word ends a request: once that has failed,
 * nothing of it can arrive any more.
 */
async function sendNatively(
  { method, url, headers, body }: Outgoing,
  { stallLimit = STALL_LIMIT }: TransferOptions,
) {
  const content =
    typeof body === 'string'
      ? { headers, data: body || undefined }
      : {
          headers: { ...headers, 'Content-Type': 'multipart/form-data' },
          data: await Promise.all([...body].map(formField)),
          dataType: 'formData' as const,
        }
  const limits = { connectTimeout: CONNECT_LIMIT, readTimeout: stallLimit }
  try {
    const answer = await CapacitorHttp.request({ method, url, ...content, ...limits })
    const { status, data } = answer
    const [, date = ''] = Object.entries(answer.headers).find(([name]) => /^date$/i.test(name)) ?? []
    return { status, text: typeof data === 'string' ? data : JSON.stringify(data), date }
  } catch (error) {
    const isLate = (error as { code?: string }).code === 'SocketTimeoutException'
    throw new TransferError(isLate ? 'ERR_CANCELED' : 'ERR_NETWORK')
  }
}

/** Names are written there a byte a letter. */
const inBytes = (name: string) =>
  String.fromCharCode(...new TextEncoder().encode(name)).replace(/["\r\n]/g, encodeURIComponent)

/** What Android's side builds a form of. */
async function formField([name, value]: [string, FormDataEntryValue]) {
  const key = inBytes(name)
  if (typeof value === 'string') return { type: 'string', key, value }
  const { name: fileName, type: contentType } = value
  return { type: 'base64File', key, value: await base64(value), fileName: inBytes(fileName), contentType }
}

/** Only this way tells how far an upload has come. */
async function send(
  { method, url, headers, body }: Outgoing,
  { onSendProgress, stallLimit = STALL_LIMIT }: TransferOptions,
) {
  const request = new XMLHttpRequest()
  // Its own time-out counts the whole request, and Android's HTTP knows none.
  let stalled: ReturnType<typeof setTimeout> | undefined
  const moved = () => {
    clearTimeout(stalled)
    stalled = setTimeout(() => request.abort(), stallLimit)
  }
  request.open(method, url)
  request.withCredentials = true
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
  request.onprogress = moved
  request.upload.onprogress = ({ loaded, total }) => {
    moved()
    onSendProgress?.(loaded, total)
  }
  try {
    await new Promise<unknown>((done, fail) => {
      request.onload = done
      request.onerror = () => fail(new TransferError('ERR_NETWORK'))
      request.onabort = () => fail(new TransferError('ERR_CANCELED'))
      moved()
      request.send(body || null)
    })
  } finally {
    clearTimeout(stalled)
  }
  const { status, responseText: text } = request
  // Asked for by its name, Android's HTTP would want the server's own capitals.
  const date = /^date: (.*)/im.exec(request.getAllResponseHeaders())?.[1] ?? ''
  return { status, text, date }
}
