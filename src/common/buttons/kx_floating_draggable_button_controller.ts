import { Controller } from '@/kernel/controller'

declare module '@/kernel/locator' {
  interface Controllers {
    KxFloatingDraggableButtonController: KxFloatingDraggableButtonController
  }
}

/** Of the root page's bottom bar. */
export const BAR = 56

/** Where the player has left a floating button, in pixels from the upper left corner of its area. */
export class KxFloatingDraggableButtonController extends Controller {
  x: number | null = null
  y: number | null = null
}
