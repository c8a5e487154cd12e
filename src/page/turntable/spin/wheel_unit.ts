import { screen, w } from '@/kernel/screen'

/**
 * The design's unit of length within a wheel, which grows with the screen and with the width of its parent. On a turned
 * phone the height counts, or most of the wheel would lie below the screen.
 */
export const wheelUnit = (parentWidth = Math.min(screen.width, screen.height)) =>
  `${(w(1) * parentWidth) / 375}px`
