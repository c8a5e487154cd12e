/** The minimum height of an item, in pixels. */
export const ITEM_HEIGHT = 50
/** The space above the first item and below the last one, in pixels. */
export const PADDING = 8
/** How many pixels of the screen's height a long menu leaves free. */
const MARGIN = 48

/** The space that a menu may use, in pixels from the top of the screen. */
export interface Space {
  /** The lower edge of the menu's button. */
  below: number
  top: number
  bottom: number
  maxHeight: number
}

const sum = (heights: number[]) => heights.reduce((all, one) => all + one, 0)

/**
 * Returns where to show a menu: below its button, or higher if it doesn't fit there. `scrollOffset` scrolls the menu
 * so that the selected item is in the middle.
 */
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
