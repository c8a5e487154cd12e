/*
 * Builds a whole game cover as an SVG string, 456 wide and 632 high. cover letters the title
 * first, because the top of the letters decides how high the main picture sits, then joins scene,
 * stars, pictures and shade in painting order. One Sketch is handed to the drawing functions and
 * its defs are read in the final template, so whatever adds to them has to run before that.
 */
import { beast, BEASTS } from './beasts'
import { classics, type Motif } from './classics'
import { legends } from './legends'
import { type Bend, type FaceName, letter } from './lettering'
import { people } from './people'
import { type Palette, PALETTES, type SceneName, scenes } from './scenes'
import { fill, moved, Sketch, star } from './sketch'
import { tables } from './tables'
import { waters } from './waters'
import { wonders } from './wonders'

/**
 * Later groups win when two share a key, so a beast would replace a classic of the same name.
 */
export const motifs: Record<string, Motif> = {
  ...classics,
  ...legends,
  ...people,
  ...tables,
  ...waters,
  ...wonders,
  ...Object.fromEntries(Object.keys(BEASTS).map((name) => [name, (s: Sketch) => beast(s, name)])),
}

/** The colours of a title: the letters, and the outline behind them. */
export const INKS = {
  gold: [['#fffbd0', '#ffd93a 44', '#f08a0a 54', '#ffe36a'], '#3a1002'],
  ice: [['#fff', '#c8f0ff 44', '#4aa8f0 56', '#e8faff'], '#06205a'],
  fire: [['#fff8b0', '#ffc01c 44', '#f0380c 60', '#ff8a2a'], '#3a0408'],
  pink: [['#fff', '#ffd0ec 44', '#ff4aa8 56', '#ffc0e4'], '#5a0440'],
  lime: [['#fdffd8', '#d0f84a 44', '#3aa81c 56', '#d8ff8a'], '#0a3410'],
  pearl: [['#fff', '#fff 50', '#c8d4ec'], '#14182e'],
  violet: [['#fff', '#e4c8ff 44', '#9a4af0 56', '#f0dcff'], '#24065a'],
} as const

export interface CoverPlan {
  title: string
  maker: string
  /**
   * Has to be a key of motifs; the type is a plain string, so an unknown name compiles and makes
   * cover throw.
   */
  motif: string
  /** A smaller picture in front, on the right. Unless the main picture is a person, it is on the left, too. */
  beside?: string
  scene: SceneName
  palette: keyof typeof PALETTES
  face: FaceName
  bend: Bend
  ink: keyof typeof INKS
  /** Varies the places of the stars. */
  seed: number
}

export function cover(plan: CoverPlan): string {
  const s = new Sketch()
  const palette: Palette = PALETTES[plan.palette]
  const [colours, edge] = INKS[plan.ink]
  const { path, top } = letter(plan.title, plan.face, { x: 30, y: 392, width: 396, height: 176 }, plan.bend)
  // A title that fills the box has its top at 392, which gives 236; a lower block moves the
  // picture down, to 262 at most.
  const middle = Math.min(262, top / 2 + 40)
  const main = moved(228, Math.round(middle), 1.14, motifs[plan.motif]!(s))
  const beside = plan.beside && moved(368, 344, 0.5, motifs[plan.beside]!(s))
  // The mirror maps x to 456 - x, so the picture at 368 appears again at 88.
  const front = !beside ? '' : plan.motif in people ? beside : s.copies(beside, 'translate(456)scale(-1 1)')
  const twinkle = star(4, 30, 5, 0, 50 + (plan.seed % 5) * 10, 70 + (plan.seed % 7) * 20)
  const picture =
    scenes[plan.scene](s, palette) +
    fill('#fff', twinkle + star(4, 22, 4, 0, 410 - (plan.seed % 4) * 12, 60 + (plan.seed % 9) * 26)) +
    main +
    front +
    fill(s.down(`${palette[2]} 0 0`, `${palette[2]} 70 .9`), 'M0 360H456V632H0z')
  const id = s.name()
  const face = s.down(...colours)
  const maker = letter(plan.maker, 'tech', { x: 78, y: 592, width: 300, height: 25 }, 'flat').path
  // The first use is the outline: 7 lower and with a stroke of 25, it sticks out 12.5 around the
  // letters painted over it.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 456 632" stroke-linejoin="round" stroke-linecap="round"><defs><path id="${id}" d="${path}"/>${s.defs}</defs>${picture}<use href="#${id}" y="7" fill="${edge}" stroke="${edge}" stroke-width="25"/><use href="#${id}" fill="${face}"/>${fill('#fff', maker, ' opacity=".8"')}</svg>`
}
