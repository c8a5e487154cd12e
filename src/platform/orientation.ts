import { isNative } from './native'

let open = 0

async function turn(orientation: 'any' | 'portrait') {
  // A browser turns with the phone anyway.
  if (!isNative) return
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  await ScreenOrientation.lock({ orientation })
}

/** Lets the screen turn with the phone; once the last caller has run the returned function, it stays upright again. */
export function letScreenTurn(): () => void {
  if (!open++) void turn('any')
  return () => {
    if (!--open) void turn('portrait')
  }
}
