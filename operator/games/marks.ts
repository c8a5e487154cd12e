/*
 * Draws makers' logos and covers as SVG text. Both drawings take a sign and colours from the
 * `makers` table, collect their definitions in a new `Sketch`, and are wrapped by `svg`.
 */
import { letter } from './covers/lettering'
import { type Palette, PALETTES, scenes } from './covers/scenes'
import { fill, moved, Sketch } from './covers/sketch'
import { type Maker, makers, SIGNS } from './makers'

/**
 * Reads `s.defs` only after the caller's `drawing` argument has been evaluated, so definitions
 * added while drawing are included.
 */
const svg = (width: number, height: number, s: Sketch, drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><defs>${s.defs}</defs>${drawing}</svg>`

/** The logo of a maker. `onLight` is for light backgrounds. */
export function mark({ name, mark: { face, colours, sign } }: Maker, onLight: boolean) {
  const s = new Sketch()
  // Many makers have white or pale colours, which would vanish on a light background, so a dark
  // pair replaces them there.
  const [from, to] = onLight ? ['#3c4a60', '#141c2a'] : colours
  const paint = s.down(from, to)
  const words = letter(name, face, { x: 74, y: 12, width: 160, height: 78 }, 'flat')
  return svg(
    240,
    102,
    s,
    moved(4, 19, 0.62, fill(paint, SIGNS[sign], ' fill-rule="evenodd"')) +
      moved(0, Math.round((12 - words.top) / 2), 1, fill(paint, words.path)),
  )
}

/** A cover that stands for a maker in a row of live games. */
export function makerCover(maker: Maker) {
  const s = new Sketch()
  const { face, colours, sign } = maker.mark
  const palettes = Object.values(PALETTES) as Palette[]
  // Wraps round when there are more makers than palettes. `maker` must be the object from `makers`
  // itself, because a copy has the index -1, which finds no palette.
  const palette = palettes[makers.indexOf(maker) % palettes.length]!
  const paint = s.down(...colours)
  const words = letter(maker.name, face, { x: 50, y: 400, width: 356, height: 130 }, 'flat').path
  return svg(
    456,
    632,
    s,
    scenes.fan(s, palette) +
      fill(s.down('#0a0c18 0 .55', '#0a0c18 100 .85'), 'M0 0h456v632H0z') +
      moved(118, 140, 2.2, fill(paint, SIGNS[sign], ' fill-rule="evenodd"')) +
      fill(paint, words),
  )
}
