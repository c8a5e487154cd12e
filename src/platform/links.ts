import { isNative } from './native'

/** Tells of each link that leads into the app, also of the one that started it. */
export function onLinks(heard: (link: string) => void) {
  if (!isNative) {
    const address = new URL(location.href)
    const link = address.searchParams.get('link')
    if (!link) return
    // It has led here once; a reload is no second tap on it.
    address.searchParams.delete('link')
    history.replaceState(history.state, '', address)
    return heard(link)
  }
  // Android keeps what comes before somebody listens.
  void import('@capacitor/app').then(({ App }) => App.addListener('appUrlOpen', ({ url }) => heard(url)))
}
