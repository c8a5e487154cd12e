import { hideKeyboard, screen } from '@/kernel/screen'

export class KxScreenUtil {
  static get screenWidth() {
    return screen.width
  }
  static get screenHeight() {
    return screen.height
  }
  static get statusBarHeight() {
    return screen.statusBarHeight
  }
  static get bottomBarHeight() {
    return screen.bottomBarHeight
  }
}

export class KxStaticData {
  private static _firstHeight: number | undefined

  /** As it was when first asked for, whichever way the phone is turned later. */
  static get statusBarHeight() {
    return (KxStaticData._firstHeight ??= screen.statusBarHeight)
  }
}

export class KxFocus {
  static unfocus = hideKeyboard
}
