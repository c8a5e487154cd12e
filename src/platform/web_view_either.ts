import { CapacitorHttp } from '@capacitor/core'
import { pageOf } from './address'
import type { Headers as Sent, View, ViewOptions } from './web_view'
import { frameView } from './web_view_frame'
import { nativeView } from './web_view_native'

const CHECK_LIMIT = 4000

/** Pages that have failed in a frame, although their site's headers allow frames. */
const refusing = new Set<string>()

/**
 * Reads from a site's headers whether it forbids the app to show a page in a frame. If it doesn't respond, frames
 * count as allowed.
 */
async function refusesFrames(page: string) {
  if (!page) return false
  if (refusing.has(page)) return true
  try {
    const answer = await CapacitorHttp.request({
      method: 'HEAD',
      url: page,
      connectTimeout: CHECK_LIMIT,
      readTimeout: CHECK_LIMIT,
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

/** Shows a page in a frame, or in a web view above the app if the site doesn't allow frames. */
export function eitherView(place: HTMLElement, options: ViewOptions): View {
  let view: View | undefined
  let isFree = true
  let loads = 0

  function open(make: typeof frameView | typeof nativeView, address: string, headers: Sent) {
    const pageFailed = () => {
      if (make === nativeView || !navigator.onLine) return options.pageFailed?.()
      refusing.add(pageOf(address))
      options.tryAgain?.()
    }
    view?.remove()
    view = make(place, { ...options, pageFailed, pageRefused: pageFailed }, false)
    view.load(address, headers)
    view.show(isFree)
  }

  return {
    async load(address, headers) {
      const load = ++loads
      options.pageStarted(address)
      const refuses = await refusesFrames(pageOf(address))
      if (load === loads) open(refuses ? nativeView : frameView, address, headers)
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
