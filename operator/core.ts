import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http'
import { gzipSync } from 'node:zlib'
import { parse, stringify } from 'lossless-json'
import { type Player, playerOf } from './players'

export interface Call {
  /** The JSON object or form that was sent. */
  body: Record<string, any>
  /** The body before parsing, for example of a multipart form. */
  raw: Buffer
  query: URLSearchParams
  headers: IncomingHttpHeaders
  /** The path's parameters: `/games/:slug` gives `slug`. */
  params: Record<string, string>
  /** The player whose session token was sent; `null` for a guest. */
  player: Player | null
}

/** Thrown to answer a request with one of the API's error codes. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** An answer that is sent as it is, without the API's JSON envelope: a page, a picture, a file. */
export class Page {
  constructor(
    readonly type: string,
    readonly body: string | Uint8Array,
    /** How many seconds it may be cached. */
    readonly lasts = 3600,
  ) {}
}

type Answer = (call: Call) => unknown

const answers: { method: string; path: RegExp; answer: Answer }[] = []

/**
 * Registers answers by method and path: `serve({ 'POST /api/web/login': ({ body }) => … })`. What a function returns
 * is sent as `data`. To refuse a request, it throws a `Refusal`.
 */
export function serve(table: Record<string, Answer>) {
  for (const [route, answer] of Object.entries(table)) {
    const [method, path] = route.split(' ') as [string, string]
    const pattern = path.replace(/[.]/g, '\\.').replace(/:(\w+)/g, '(?<$1>[^/]+)')
    answers.push({ method, path: new RegExp(`^${pattern}$`), answer })
  }
}

/** The player who has sent the request. Refuses guests. */
export function loggedIn({ player }: Call): Player {
  if (!player) throw new Refusal(401, 'Please log in first')
  return player
}

async function bodyOf(request: IncomingMessage) {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

function read(raw: Buffer, type = ''): Record<string, any> {
  if (!raw.length) return {}
  if (type.includes('json')) return parse(raw.toString(), undefined, Number) as Record<string, any>
  if (type.includes('urlencoded')) return Object.fromEntries(new URLSearchParams(raw.toString()))
  return {}
}

let trace = 1

/** Compresses long texts if the browser allows it. */
function compress(
  request: IncomingMessage,
  response: ServerResponse,
  type: string,
  body: string | Uint8Array,
) {
  response.setHeader('Content-Type', type)
  const mayPack = /gzip/.test(String(request.headers['accept-encoding']))
  if (!mayPack || !/json|text|svg/.test(type) || body.length < 1000) return body
  response.setHeader('Content-Encoding', 'gzip')
  return gzipSync(body)
}

export async function handle(request: IncomingMessage, response: ServerResponse, url: URL) {
  const envelope = (code: number, message: string | null, data: unknown) => {
    const traceId = (trace++).toString(16).padStart(16, '0')
    const body = stringify({ code, message, traceId, data: data ?? null })!
    response.end(compress(request, response, 'application/json; charset=utf-8', body))
  }
  // HEAD is answered like GET: Node leaves out the body by itself.
  const asked = request.method === 'HEAD' ? 'GET' : request.method
  const found = answers.find(({ method, path }) => method === asked && path.test(url.pathname))
  if (!found) {
    console.warn(`operator: no answer to ${request.method} ${url.pathname}`)
    return envelope(404, 'Not found', null)
  }
  try {
    const raw = await bodyOf(request)
    const result = await found.answer({
      raw,
      body: read(raw, request.headers['content-type']),
      query: url.searchParams,
      headers: request.headers,
      params: Object.fromEntries(
        Object.entries(found.path.exec(url.pathname)!.groups ?? {}).map(([name, text]) => [
          name,
          decodeURIComponent(text),
        ]),
      ),
      player: playerOf(String(request.headers.token ?? '')),
    })
    if (result instanceof Page) {
      response.setHeader('Cache-Control', result.lasts ? `max-age=${result.lasts}` : 'no-store')
      // Lets pages from all origins use the same cached copy.
      if (result.lasts) response.setHeader('Access-Control-Allow-Origin', '*').removeHeader('Vary')
      const body = compress(request, response, result.type, result.body)
      response.setHeader('Content-Length', Buffer.byteLength(body))
      response.end(body)
    } else envelope(0, 'success', result)
  } catch (error) {
    if (error instanceof Refusal) return envelope(error.code, error.message, null)
    console.error(error)
    response.writeHead(500).end()
  }
}
