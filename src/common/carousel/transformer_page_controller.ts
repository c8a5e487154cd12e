const MIDDLE = 1_000_000_000

/**
 * The pages of a carousel and the items on them. A looping carousel begins in the middle of endless pages, each
 * showing an item again and again.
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

  /** The item on a page. */
  getRenderIndexFromRealIndex(page: number) {
    const { itemCount, loop } = this
    if (!itemCount) return 0
    return loop ? (((page - MIDDLE) % itemCount) + itemCount) % itemCount : page
  }

  /** The first page of an item, however far the carousel has gone since. */
  getRealIndexFromRenderIndex(item: number) {
    return this.loop ? item + MIDDLE : item
  }
}

/** Draws a page the smaller, the further it is from the centre. */
export class ScaleAndFadeTransformer {
  constructor(readonly scale?: number) {}

  /** The size at a distance from the centre, from -1 to 1 widths of the view. */
  transform(position: number) {
    const { scale = 1 } = this
    return scale + (1 - Math.min(1, Math.abs(position))) * (1 - scale)
  }
}
