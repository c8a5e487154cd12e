import { Controller } from '@/kernel/controller'
import { screen, w } from '@/kernel/screen'
import { isRightToLeft } from '@/translation/message'

declare module '@/kernel/locator' {
  interface Controllers {
    KxFloatingDraggableButtonController: KxFloatingDraggableButtonController
  }
}

/** Of the root page's bottom bar. */
export const BAR = 56

/** Where the player has left a floating button, in pixels from the upper left corner of its area. */
export class KxFloatingDraggableButtonController extends Controller {
  private _x: number | null = null
  y = screen.height - BAR - screen.bottomBarHeight - w(170)

  /** Until then it keeps to the side where lines end. */
  get x() {
    return this._x ?? (isRightToLeft() ? w(30) : screen.width - w(75))
  }
  set x(x: number) {
    this._x = x
  }
}
