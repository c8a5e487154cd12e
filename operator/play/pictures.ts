import type { Game } from '../games/catalogue'
import { INKS, motifs } from '../games/covers/cover'
import { letter } from '../games/covers/lettering'
import { PALETTES, scenes } from '../games/covers/scenes'
import { fill, moved, Sketch } from '../games/covers/sketch'
import { LIVE_TABLES, themes } from '../games/themes'

const LETTERS = ['A', 'K', 'Q']
const ANYWHERE = ['coins', 'clover', 'bell', 'crown', 'jewels']
const AT_TABLES = ['aces', 'chips', 'dice', 'cards']

/** The names of the pictures that fit a game. The one on its cover comes first. */
function motifsOf({ kind, live, name, plan }: Game) {
  const theme = themes.find(
    (one) =>
      one.kind === kind &&
      one.things.some(([thing]) => one.first.some((word) => name.startsWith(`${word} ${thing}`))),
  )
  const others = live
    ? [LIVE_TABLES[live]!.beside, ...AT_TABLES]
    : (theme?.things.flatMap(([, ...shown]) => shown) ?? [])
  return [...new Set([plan.motif, plan.beside, ...others, ...ANYWHERE])].filter((motif) => motif) as string[]
}

const svg = (width: number, height: number, drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" stroke-linejoin="round" stroke-linecap="round">${drawing}</svg>`

function drawn(draw: (s: Sketch) => string) {
  const s = new Sketch()
  const drawing = draw(s)
  return `<defs>${s.defs}</defs>${drawing}`
}

/** Draws a text with the colours and letters of the game's title. */
function lettering(s: Sketch, { face, ink }: Game['plan'], text: string, box: Parameters<typeof letter>[2]) {
  const { path } = letter(text, face, box, 'flat')
  const [colours, edge] = INKS[ink]
  return `<path d="${path}" transform="translate(0 7)" fill="${edge}" stroke="${edge}" stroke-width="24"/>${fill(s.down(...colours), path)}`
}

const SIDE = 400

/** All symbols of the reels in one picture, one below the other. */
export function symbols(game: Game) {
  const pictures = [
    ...motifsOf(game)
      .slice(0, 4)
      // The tallest picture, a rabbit with its ears, just fits at this scale.
      .map((motif) => drawn((s) => moved(SIDE / 2, SIDE / 2, 0.74, motifs[motif]!(s)))),
    ...LETTERS.map((sign) =>
      drawn((s) => lettering(s, game.plan, sign, { x: 50, y: -70, width: 300, height: 420 })),
    ),
  ]
  const column = pictures.map((picture, i) =>
    // Makes the ids unique, because each drawing starts again with the same ones.
    `<g transform="translate(0 ${i * SIDE})">${picture}</g>`.replace(/id="|url\(#|href="#/g, `$&s${i}`),
  )
  return svg(SIDE, SIDE * pictures.length, column.join(''))
}

/** The background of a game: blurred, and darker at the bottom, so that the reels and buttons stand out. */
export function scene({ plan }: Game) {
  const palette = PALETTES[plan.palette]
  const [, , deep] = palette
  const picture = drawn(
    (s) =>
      scenes[plan.scene](s, palette) + fill(s.down(`${deep} 0 0`, `${deep} 75 .92`), 'M0 240H456V632H0z'),
  )
  // The sharp picture is below the blurred one, which is transparent at its edges.
  const soft = '<filter id="soft"><feGaussianBlur stdDeviation="6"/></filter>'
  return svg(456, 632, `${soft}<g id="sharp">${picture}</g><use href="#sharp" filter="url(#soft)"/>`)
}

export const title = ({ plan }: Game) =>
  svg(
    600,
    190,
    drawn((s) => lettering(s, plan, plan.title, { x: 30, y: 20, width: 540, height: 150 })),
  )
