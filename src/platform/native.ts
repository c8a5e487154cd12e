import { Capacitor } from '@capacitor/core'

/** Whether the app runs in its Android package, not in a browser. */
export const isNative = Capacitor.isNativePlatform()
