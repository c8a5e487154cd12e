/** Of an item at least, in pixels. */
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

const sum = (heights: number[]) => heights.reduce((all, one) => all + one, 0)

/** Below its button, or as far above that as it needs; scrolled so that the selected item stands in the middle. */
export function getMenuLimits(heights: number[], selected: number, space: Space) {
  const { below, top, bottom, maxHeight } = space
  const content = 2 * PADDING + sum(heights)
  const height = Math.min(content, maxHeight, Math.max(0, bottom - top - MARGIN))
  const chosen = Math.max(0, selected)
  const middle = PADDING + sum(heights.slice(0, chosen)) + (heights[chosen] ?? 0) / 2
  return {
    top: Math.max(top, Math.min(below, bottom - height)),
    height,
    scrollOffset: Math.max(0, Math.min(middle - height / 2, content - height)),
  }
}
