import type { IncomingMessage, ServerResponse } from 'node:http'
import { handle } from './core'

// Each file in `areas/` registers the requests that it answers.
import.meta.glob('./areas/*.ts', { eager: true })

export { connect } from './push'

/** Answers requests to the operator's API and for its web pages. Returns false for all others. */
export async function answer(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
  const url = new URL(request.url ?? '/', 'http://localhost')
  // Maps the public addresses of the operator's web pages to the routes that serve them.
  if (/^\/(jackpot-|turntable-help|login_telegram|links\/|web\/static\/share\/)/.test(url.pathname))
    url.pathname = `/operator/site${url.pathname}`
  if (request.headers.host?.startsWith('login.')) url.pathname = '/operator/site/login'
  if (!/^\/(api|operator|dcPlatformPre|gameMakerLogo|game)\//.test(url.pathname)) return false
  await handle(request, response, url)
  return true
}
