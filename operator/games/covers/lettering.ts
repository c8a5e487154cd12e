/*
 * Turns text into one SVG path, so a cover needs no installed font. Loading the module parses the
 * typefaces into faces once; letter then tries the ways to break a title into lines, keeps the
 * best one and writes its glyphs through a function that bends each point.
 */
import { segments, write } from './sketch'
import typefaces from './typefaces.txt?raw'

const CAP = 200
const GAP = 0.16

interface Face {
  glyphs: Map<string, { width: number; path: ReturnType<typeof segments> }>
  kerning: Map<string, number>
}
const faces = new Map<string, Face>()
// A part starts with "# " and the face name, followed by kerning pairs such as "AV-12", which
// becomes the key AV with the value -12. Each further row holds a letter, its width and its path.
// Text before the first "# " is dropped.
for (const part of typefaces.split(/^# /m).slice(1)) {
  const [head, ...rows] = part.trim().split('\n')
  const [name, ...pairs] = head!.trim().split(' ')
  faces.set(name!, {
    kerning: new Map(pairs.map((pair) => [pair.slice(0, 2), Number(pair.slice(2))])),
    glyphs: new Map(
      rows.map((row) => {
        const [letter, width, ...path] = row.split(' ')
        return [letter!, { width: Number(width), path: segments(path.join(' ')) }]
      }),
    ),
  })
}

export type FaceName =
  'playful' | 'round' | 'slab' | 'comic' | 'epic' | 'tech' | 'norse' | 'neon' | 'tall' | 'fat'
export type Bend = 'flat' | 'arch' | 'bridge' | 'rise' | 'swell'

interface Box {
  x: number
  y: number
  width: number
  height: number
}

function lineWidth({ glyphs, kerning }: Face, line: string) {
  let width = 0
  for (let i = 0; i < line.length; i++)
    width +=
      line[i] === ' '
        ? CAP * 0.32
        : (glyphs.get(line[i]!)?.width ?? 0) + (kerning.get(line.slice(i, i + 2)) ?? 0)
  return width
}

/** Every way to break words into at most three lines. */
function breaks(words: string[], lines = 3): string[][] {
  const whole = [words.join(' ')]
  if (lines === 1 || words.length === 1) return [whole]
  return [
    whole,
    ...words
      .slice(1)
      .flatMap((_, i) =>
        breaks(words.slice(i + 1), lines - 1).map((rest) => [words.slice(0, i + 1).join(' '), ...rest]),
      ),
  ]
}

/** Draws a title like a logo: up to three lines that fill the box, in the shape `bend`. */
export function letter(title: string, faceName: FaceName, box: Box, bend: Bend) {
  const face = faces.get(faceName)!
  const words = title
    .toUpperCase()
    .replace(/[^A-Z0-9&'!%+ ]/g, '')
    .split(' ')
  // A title with no usable characters has width 0 and so area 0, which does not beat this start:
  // the path stays empty and top is the bottom of the box.
  let best = { area: 0, lines: [] as string[], sizes: [] as number[], height: 0 }
  for (const lines of breaks(words)) {
    const widths = lines.map((line) => lineWidth(face, line))
    const sizes = widths.map((width) => Math.min(box.width / width, (box.height * 0.62) / CAP))
    const height = () => sizes.reduce((sum, size) => sum + size * CAP * (1 + GAP), 0)
    // In a box 176 high, two lines at the size limit need about 253, so both shrink by 0.695.
    const shrink = Math.min(1, box.height / height())
    for (const i of sizes.keys()) sizes[i]! *= shrink
    // The root of the smallest size counts against breaks that leave one line tiny.
    const area = sizes.reduce((sum, size, i) => sum + size * size * widths[i]!, 0) * Math.min(...sizes) ** 0.5
    if (area > best.area) best = { area, lines, sizes, height: height() }
  }

  const middle = box.x + box.width / 2
  const bottom = box.y + box.height
  // side runs from -1 to 1 across the box, up from 0 at the bottom to 1 at the top. An arch lifts
  // the middle by 14 and lowers the edges by 20.
  const place = (x: number, y: number): [number, number] => {
    const side = (x - middle) / (box.width / 2)
    const up = (bottom - y) / best.height
    if (bend === 'arch') return [x, y + 34 * side * side - 14]
    if (bend === 'bridge') return [x, y + (1.4 * up - 0.4) * 22 * side * side]
    if (bend === 'rise') return [x + up * 10, y - side * 18]
    if (bend === 'swell') return [x, bottom - (bottom - y) * (1.12 - 0.24 * side * side)]
    return [x, y]
  }

  let path = ''
  let base = bottom - best.height
  best.lines.forEach((line, i) => {
    const size = best.sizes[i]!
    base += size * CAP * (1 + GAP / 2)
    let x = middle - (lineWidth(face, line) * size) / 2
    for (let k = 0; k < line.length; k++) {
      const glyph = face.glyphs.get(line[k]!)
      if (glyph) path += write(glyph.path, (gx, gy) => place(x + gx * size, base + gy * size))
      // Has to advance as lineWidth measures, or the line would no longer be centred.
      x += lineWidth(face, line[k]!) * size + (face.kerning.get(line.slice(k, k + 2)) ?? 0) * size
    }
    base += size * CAP * (GAP / 2)
  })
  return { path, top: bottom - best.height }
}
