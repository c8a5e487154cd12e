/** Of every item, in pixels. */
export const ITEM_HEIGHT = 50
/** Above the first item, and below the last. */
export const PADDING = 8
/** Stays free of a menu, however long. */
const MARGIN = 48

/** Where a menu may be, all in pixels. */
export interface Space {
  /** The lower edge of its button. */
  below: number
  top: number
  bottom: number
  maxHeight: number
}

/** Below its button, or as far above that as it needs; scrolled so that the selected item stands in the middle. */
export function getMenuLimits(items: number, selected: number, { below, top, bottom, maxHeight }: Space) {
  const content = 2 * PADDING + items * ITEM_HEIGHT
  const height = Math.min(content, maxHeight, Math.max(0, bottom - top - MARGIN))
  const middle = PADDING + (Math.max(0, selected) + 0.5) * ITEM_HEIGHT
  return {
    top: Math.max(top, Math.min(below, bottom - height)),
    height,
    scrollOffset: Math.max(0, Math.min(middle - height / 2, content - height)),
  }
}
