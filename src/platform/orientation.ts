import { isNative } from './native'

let open = 0

async function turn(orientation: 'any' | 'portrait') {
  // In a browser, the page rotates with the phone anyway.
  if (!isNative) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation })
}

/** Lets the screen rotate with the phone, until every caller has called the returned function. */
export function letScreenTurn(): () => void {
  if (!open++) void turn('any')
  return () => {
    if (!--open) void turn('portrait')
  }
}
