import { sp } from '@/kernel/screen'

interface TextStyle {
  /** In pixels. `sp(12)` converts a size of the design, which is made for a 375 × 812 screen. */
  fontSize?: number
  fontWeight?: number
  letterSpacing?: number
}

let context: CanvasRenderingContext2D | undefined

/** Returns the width of a text on a single line, in pixels. */
export function getTextSize(
  text: string,
  { fontSize = sp(14), fontWeight = 400, letterSpacing = 0 }: TextStyle,
) {
  context ??= document.createElement('canvas').getContext('2d')!
  context.font = `${fontWeight} ${fontSize}px ${getComputedStyle(document.body).fontFamily}`
  return context.measureText(text).width + letterSpacing * text.length
}
