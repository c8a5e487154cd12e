import { isNative } from './native'

/** Tells of each link that leads into the app, also of the one that started it. */
export function onLinks(heard: (link: string) => void) {
  if (!isNative) {
    const link = new URLSearchParams(location.search).get('link')
    return link ? heard(link) : undefined
  }
  // Android keeps what comes before somebody listens.
  void import('@capacitor/app').then(({ App }) => App.addListener('appUrlOpen', ({ url }) => heard(url)))
}
