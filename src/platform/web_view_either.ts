import { CapacitorHttp } from '@capacitor/core'
import { readAddress } from './address'
import type { View, ViewOptions } from './web_view'
import { frameView } from './web_view_frame'
import { nativeView } from './web_view_native'

const PATIENCE = 4000

/** Asks a site whether the app may show it in a frame. Without an answer it may. */
async function refusesFrames(address: string) {
  const page = readAddress(address)
  if (!page?.host) return false
  try {
    const answer = await CapacitorHttp.request({
      method: 'HEAD',
      // Without the query: an address that logs the player in may serve only once.
      url: page.origin + page.pathname,
      connectTimeout: PATIENCE,
      readTimeout: PATIENCE,
    })
    const headers = new Headers(answer.headers)
    const [, allowed] = /frame-ancestors([^;]*)/i.exec(headers.get('Content-Security-Policy') ?? '') ?? []
    if (allowed === undefined) return /deny|sameorigin/i.test(headers.get('X-Frame-Options') ?? '')
    const { origin, host, protocol } = location
    return !allowed.split(/\s+/).some((source) => ['*', origin, host, protocol].includes(source))
  } catch {
    return false
  }
}

/** A frame, or a web view above the app's own for a site that refuses to be framed. */
export function eitherView(place: HTMLElement, options: ViewOptions): View {
  let view: View | undefined
  let isFree = true
  let loads = 0

  return {
    async load(address, headers) {
      const load = ++loads
      options.pageStarted(address)
      const make = (await refusesFrames(address)) ? nativeView : frameView
      if (load !== loads) return
      view?.remove()
      view = make(place, options, false)
      view.load(address, headers)
      view.show(isFree)
    },
    run: (script) => view?.run(script),
    show(now) {
      isFree = now
      view?.show(now)
    },
    remove() {
      loads++
      view?.remove()
    },
  }
}
