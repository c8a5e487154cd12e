import { CapacitorHttp } from '@capacitor/core'
import { base64 } from '@/platform/files'
import { isNative } from '@/platform/native'

/** A request that is about to be sent. */
export interface Outgoing {
  readonly method: string
  readonly url: string
  readonly headers: Record<string, string>
  /** A multipart form sets its own content type. */
  readonly body: string | FormData
}

export interface TransferOptions {
  onSendProgress?: (sent: number, total: number) => void
  /** Cancels the request if no data has moved for this many milliseconds. On Android, the upload is not limited. */
  stallLimit?: number
}

type Failure = 'ERR_NETWORK' | 'ERR_CANCELED' | 'ERR_BAD_REQUEST' | 'ERR_BAD_RESPONSE'

/** There was no response, or one with an error status. */
export class TransferError extends Error {
  constructor(
    readonly code: Failure,
    readonly status = 0,
  ) {
    super(code)
  }
}

/** A request is cancelled if no data has moved for this long. Its total time is not limited. */
const STALL_LIMIT = 30_000
/** How long Android tries to connect to each address of a server. */
const CONNECT_LIMIT = 15_000
/** Characters that are not allowed in headers; the names of some phones contain them. */
const UNFIT_FOR_HEADERS = /[^\t -~\x80-\xff]/g

/** Sends a request with the site's cookies, and returns the response. */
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
 * Sends a request with Android's own HTTP client, which ends it after the time-outs below. The page has no time-out of its
 * own: it can't cancel the request, which could still reach the server.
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

/** Android writes each character of a form field's name as one byte, so this turns each UTF-8 byte into a character. */
const inBytes = (name: string) =>
  String.fromCharCode(...new TextEncoder().encode(name)).replace(/["\r\n]/g, encodeURIComponent)

/** Converts a form field to the format that Android's HTTP client expects. */
async function formField([name, value]: [string, FormDataEntryValue]) {
  const key = inBytes(name)
  if (typeof value === 'string') return { type: 'string', key, value }
  const { name: fileName, type: contentType } = value
  return { type: 'base64File', key, value: await base64(value), fileName: inBytes(fileName), contentType }
}

/** Uses `XMLHttpRequest` because `fetch()` can't report the progress of an upload. */
async function send(
  { method, url, headers, body }: Outgoing,
  { onSendProgress, stallLimit = STALL_LIMIT }: TransferOptions,
) {
  const request = new XMLHttpRequest()
  // Not `request.timeout`: that limits the total time.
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
  const date = /^date: (.*)/im.exec(request.getAllResponseHeaders())?.[1] ?? ''
  return { status, text, date }
}
