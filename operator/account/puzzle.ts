import { randomInt } from 'node:crypto'
import { crc32, deflateSync } from 'node:zlib'

/** The size of the picture in the dialog. It is drawn with twice as many pixels. */
export const WIDTH = 303
const HEIGHT = 183
const SCALE = 2
const PIECE = 44
const KNOB = 9

type Colour = readonly [number, number, number]
type Point = readonly [red: number, green: number, blue: number, alpha: number]

const mix = (a: Colour, b: Colour, share: number): Colour => {
  const part = Math.min(1, Math.max(0, share))
  return [a[0] + (b[0] - a[0]) * part, a[1] + (b[1] - a[1]) * part, a[2] + (b[2] - a[2]) * part]
}

const MOODS: { sky: Colour; glow: Colour; hills: Colour; sun: Colour }[] = [
  { sky: [24, 44, 92], glow: [250, 156, 112], hills: [30, 52, 84], sun: [255, 226, 160] },
  { sky: [46, 122, 178], glow: [206, 236, 232], hills: [22, 104, 92], sun: [255, 250, 220] },
  { sky: [40, 30, 88], glow: [214, 110, 164], hills: [48, 32, 84], sun: [255, 206, 190] },
  { sky: [16, 62, 80], glow: [120, 214, 178], hills: [12, 58, 66], sun: [236, 255, 226] },
]

/** A random landscape: returns a function that gives the colour of each point. */
function landscape() {
  const mood = MOODS[randomInt(MOODS.length)]!
  const sun = { x: 40 + randomInt(WIDTH - 80), y: 52 + randomInt(28), r: 15 + randomInt(8) }
  const ridges = [0, 1, 2, 3].map((near) => {
    const [a, b] = [randomInt(628) / 100, randomInt(628) / 100]
    const wide = (0.014 + near * 0.006) / SCALE
    return Float64Array.from(
      { length: WIDTH * SCALE },
      (_, i) => 84 + near * 24 + 13 * Math.sin(i * wide + a) + 5 * Math.sin(i * wide * 2.7 + b),
    )
  })
  return (x: number, y: number): Colour => {
    const far = Math.hypot(x - sun.x, y - sun.y)
    let colour = mix(mood.sky, mood.glow, (y / 120) ** 1.4)
    colour = mix(colour, mood.sun, 0.55 * Math.exp(-far / 34))
    colour = mix(colour, mood.sun, sun.r - far + 0.5)
    for (const [near, ridge] of ridges.entries()) {
      const depth = y - ridge[Math.floor(x * SCALE)]!
      if (depth < -1) continue
      const hill = mix(
        mix(mood.glow, mood.hills, 0.45 + near * 0.18),
        mood.glow,
        Math.max(0, 0.3 - depth / 60),
      )
      colour = mix(colour, hill, depth + 0.5)
    }
    return colour
  }
}

/**
 * The distance of a point from the outline of the piece, negative inside. The piece is a square from 0 to `PIECE`,
 * with a knob above and one at the right, and a notch below.
 */
function outside(x: number, y: number) {
  const half = PIECE / 2
  const dx = Math.abs(x - half) - half + 4
  const dy = Math.abs(y - half) - half + 4
  const box = Math.hypot(Math.max(dx, 0), Math.max(dy, 0)) + Math.min(Math.max(dx, dy), 0) - 4
  const above = Math.hypot(x - half, y + 3) - KNOB
  const right = Math.hypot(x - PIECE - 3, y - half) - KNOB
  const notch = Math.hypot(x - half, y - PIECE + 4) - KNOB
  return Math.max(Math.min(box, above, right), -notch)
}

function chunk(type: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(type), data])
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  sum.writeUInt32BE(crc32(body))
  return Buffer.concat([length, body, sum])
}

/** Draws a PNG and returns it in Base64. `draw` gives the colour of each point. */
function picture(width: number, height: number, draw: (x: number, y: number) => Point) {
  const columns = width * SCALE
  const rows = height * SCALE
  const line = columns * 4 + 1
  const points = Buffer.alloc(line * rows)
  for (let row = 0; row < rows; row++) {
    // Filter 2: a row stores only its difference from the row above, which compresses far better.
    points[row * line] = 2
    for (let column = 0; column < columns; column++) {
      const [red, green, blue, alpha] = draw((column + 0.5) / SCALE, (row + 0.5) / SCALE)
      const at = row * line + 1 + column * 4
      points[at] = red
      points[at + 1] = green
      points[at + 2] = blue
      points[at + 3] = alpha * 255
    }
  }
  for (let row = rows - 1; row > 0; row--)
    for (let i = 1; i < line; i++) points[row * line + i]! -= points[(row - 1) * line + i]!
  const header = Buffer.alloc(13)
  header.writeUInt32BE(columns, 0)
  header.writeUInt32BE(rows, 4)
  header.set([8, 6], 8)
  const signature = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(points)),
    chunk('IEND', Buffer.alloc(0)),
  ]).toString('base64')
}

/** Draws a landscape with a gap, and the piece that fits into it. `left` is where the gap begins. */
export function drawPuzzle() {
  const left = 90 + randomInt(WIDTH - 90 - PIECE - KNOB - 12)
  const top = 20 + randomInt(HEIGHT - PIECE - 36)
  const scene = landscape()
  const background = picture(WIDTH, HEIGHT, (x, y) => {
    const colour = scene(x, y)
    const far = outside(x - left, y - top)
    if (far > 2) return [...colour, 1]
    const gap = mix(mix(colour, [10, 16, 24], 0.62), [0, 0, 0], 0.25 + far / 12)
    return [...mix(mix(gap, colour, far + 0.5), [255, 255, 255], 0.5 - Math.abs(far)), 1]
  })
  const piece = picture(PIECE + KNOB + 4, HEIGHT, (x, y) => {
    const far = outside(x, y - top)
    const colour = mix(scene(x + left, y), [255, 255, 255], 1.6 + far)
    return [...colour, Math.min(1, Math.max(0, 0.5 - far))]
  })
  return { left, background, piece }
}
