import { screen, w } from '@/kernel/screen'

/** The design's unit of length within a wheel, which grows with the screen and with the width of its parent. */
export const wheelUnit = (parentWidth = screen.width) => `${(w(1) * parentWidth) / 375}px`
