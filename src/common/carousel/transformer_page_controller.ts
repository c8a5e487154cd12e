const MIDDLE = 1_000_000_000

/**
 * Converts between pages and items. A looping carousel repeats its items on very many pages, and starts in the middle
 * of them.
 */
export class TransformerPageController {
  readonly initialPage: number

  constructor(
    initialItem: number,
    readonly itemCount: number,
    readonly loop: boolean,
  ) {
    this.initialPage = this.getRealIndexFromRenderIndex(initialItem)
  }

  /** The item that a page shows. */
  getRenderIndexFromRealIndex(page: number) {
    const { itemCount, loop } = this
    if (!itemCount) return 0
    return loop ? (((page - MIDDLE) % itemCount) + itemCount) % itemCount : page
  }

  /** Returns the page that shows an item; in a looping carousel, the first such page from the middle on. */
  getRealIndexFromRenderIndex(item: number) {
    return this.loop ? item + MIDDLE : item
  }
}

/** Makes a page smaller the further it is from the centre. */
export class ScaleAndFadeTransformer {
  constructor(readonly scale?: number) {}

  /** The scale of a page whose distance from the centre is `position` times the width of the carousel. */
  transform(position: number) {
    const { scale = 1 } = this
    return scale + (1 - Math.min(1, Math.abs(position))) * (1 - scale)
  }
}
