import { isNative } from './native'

const waiting: string[] = []
let hear: ((link: string) => void) | undefined

const arrived = (link: string) => (hear ? hear(link) : waiting.push(link))

/** Collects links from the first moment on: the one that started the app comes before anyone listens. */
export function collectLinks() {
  if (!isNative) {
    const link = new URLSearchParams(location.search).get('link')
    if (link) arrived(link)
    return
  }
  void import('@capacitor/app').then(async ({ App }) => {
    const launch = await App.getLaunchUrl()
    if (launch) arrived(launch.url)
    await App.addListener('appUrlOpen', ({ url }) => {
      if (url !== launch?.url) arrived(url)
    })
  })
}

/** Hands over the links that came so far, each once, and all that follow. */
export function onLinks(heard: (link: string) => void): () => void {
  hear = heard
  for (const link of waiting.splice(0)) heard(link)
  return () => {
    if (hear === heard) hear = undefined
  }
}
