import { screen, w } from '@/kernel/screen'

/**
 * The unit of all lengths within a prize wheel, so that the wheel is as wide as its parent. In landscape it follows
 * the height of the screen instead, so that the whole wheel fits.
 */
export const wheelUnit = (parentWidth = Math.min(screen.width, screen.height)) =>
  `${(w(1) * parentWidth) / 375}px`
