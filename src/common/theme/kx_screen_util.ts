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

  /** The height that was read first. It stays the same when the phone is rotated. */
  static get statusBarHeight() {
    return (KxStaticData._firstHeight ??= screen.statusBarHeight)
  }
}

export class KxFocus {
  static unfocus = hideKeyboard
}
