import { Controller } from '@/kernel/controller'

declare module '@/kernel/locator' {
  interface Controllers {
    KxFloatingDraggableButtonController: KxFloatingDraggableButtonController
  }
}

/** The height of the root page's bottom bar, in pixels. */
export const BAR = 56

/** Where the player has dragged a floating button to, in pixels from the upper left corner of its area. */
export class KxFloatingDraggableButtonController extends Controller {
  x: number | null = null
  y: number | null = null
}
