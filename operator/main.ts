import type { IncomingMessage, ServerResponse } from 'node:http'
import { handle } from './core'

// One file an area; each registers what it answers.
import.meta.glob('./areas/*.ts', { eager: true })

export { connect } from './push'

/** Answers a request of the operator's API or for one of its pages; false when it is none of both. */
export async function answer(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
  const url = new URL(request.url ?? '/', 'http://localhost')
  // The site's own pages lie beside the app's, and its login site on a host of its own.
  if (/^\/(jackpot-|turntable-help|login_telegram|links\/|web\/static\/share\/)/.test(url.pathname))
    url.pathname = `/operator/site${url.pathname}`
  if (request.headers.host?.startsWith('login.')) url.pathname = '/operator/site/login'
  if (!/^\/(api|operator|dcPlatformPre|gameMakerLogo|game)\//.test(url.pathname)) return false
  await handle(request, response, url)
  return true
}
