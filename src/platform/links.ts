import { isNative } from './native'

/** Calls `opened` with each link that leads into the app, including the one that has started it. */
export function onLinks(opened: (link: string) => void) {
  if (!isNative) {
    const address = new URL(location.href)
    const link = address.searchParams.get('link')
    if (!link) return
    // Removes the link from the address, so that a reload doesn't follow it again.
    address.searchParams.delete('link')
    history.replaceState(history.state, '', address)
    return opened(link)
  }
  // Links that arrive before the listener is added aren't lost: Android keeps them.
  void import('@capacitor/app').then(({ App }) => App.addListener('appUrlOpen', ({ url }) => opened(url)))
}
