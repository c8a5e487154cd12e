/*
 * Draws the front view of an animal's head as SVG markup. `beast` looks up an animal's colours and
 * features, and stacks the parts from back to front, ending with what `muzzle` returns. The middle
 * of the face is at x 0 and y grows downwards, so ears, horns and eyes are described for the right
 * side and mirrored. A new animal needs just an entry in `BEASTS`, as long as it sets the fields
 * that its kind of face reads.
 */
import { type Sketch, whole } from './sketch'

interface Beast {
  /** The colours of the coat: light, main, dark. */
  coat: [string, string, string]
  /**
   * Needed unless `snout` is set: only the snout has a colour to fall back on.
   */
  muzzle?: string
  /**
   * Optional by type, but both kinds of eyes read it, so an animal has to set it.
   */
  eye?: string
  /**
   * Read only for faces without a snout; falls back to the outline's colour.
   */
  nose?: string
  ears: 'round' | 'point' | 'long' | 'side'
  /**
   * The inside of the ears; falls back to the dark coat colour.
   */
  inner?: string
  mane?: [string, string]
  /**
   * A path for the whole face, as it isn't mirrored.
   */
  marks?: string
  markColour?: string
  /**
   * A path for the right horn; the left one is its mirror image.
   */
  horns?: string
  /**
   * Chooses large round eyes with highlights in place of narrow slanted ones.
   */
  soft?: boolean
  /**
   * Has no effect together with `snout`, which returns before fangs are drawn.
   */
  fangs?: boolean
  snout?: boolean
  /**
   * The colour of the spots around the eyes and of the outer ears. The spots appear only with
   * `soft` eyes.
   */
  patches?: string
}

/**
 * The right ear in two paths: the outer shape, which goes under the head, and the inside, which
 * goes on top of it.
 */
const EARS = {
  round: [
    'M58-92C50-150 92-176 124-160C156-144 156-92 122-62Z',
    'M84-98C80-128 104-142 120-132C134-122 132-96 116-82Z',
  ],
  point: [
    'M34-104C44-160 74-206 108-214C134-176 142-112 126-58Z',
    'M66-112C74-146 90-172 104-180C118-152 122-116 114-86Z',
  ],
  long: [
    'M26-100C10-190 34-262 66-264C104-262 110-170 90-88Z',
    'M46-110C36-180 48-236 66-238C86-234 88-170 78-108Z',
  ],
  side: [
    'M104-86C140-130 196-136 216-112C206-70 160-44 122-40Z',
    'M130-84C156-108 188-112 198-104C186-78 154-66 134-64Z',
  ],
}

/**
 * Lists the stripes of both cheeks, because marks are painted as they are.
 */
const STRIPES =
  'M0-122L12-66 0-50-12-66ZM26-118L40-74 26-60 20-86ZM-26-118L-40-74-26-60-20-86ZM138-30L98-18 94-6 140-10ZM-138-30L-98-18-94-6-140-10ZM138 10L92 20 90 32 134 34ZM-138 10L-92 20-90 32-134 34Z'

export const BEASTS: Record<string, Beast> = {
  tiger: {
    coat: ['#ffc35a', '#f7861c', '#c04a08'],
    muzzle: '#fff4e0',
    eye: '#8fe04a',
    ears: 'round',
    marks: STRIPES,
    fangs: true,
  },
  lion: {
    coat: ['#ffd98a', '#eda43a', '#b9681a'],
    muzzle: '#fff0d0',
    eye: '#ffb52e',
    ears: 'round',
    mane: ['#c4581a', '#6a210c'],
    fangs: true,
  },
  wolf: {
    coat: ['#dfe9f5', '#8fa3bd', '#4b5c7a'],
    muzzle: '#fff',
    eye: '#58d7ff',
    ears: 'point',
    mane: ['#7a8cab', '#303d59'],
    fangs: true,
  },
  panther: {
    coat: ['#6b5f94', '#332b52', '#15102a'],
    muzzle: '#554a7a',
    eye: '#ffd83a',
    ears: 'round',
    fangs: true,
    nose: '#0c0818',
  },
  fox: {
    coat: ['#ffb067', '#f26a21', '#b83a0c'],
    muzzle: '#fff6ec',
    eye: '#5a2a0c',
    ears: 'point',
    inner: '#5a2412',
    soft: true,
  },
  panda: {
    coat: ['#fff', '#f2f4f8', '#b9c2d2'],
    muzzle: '#fff',
    eye: '#402a1c',
    ears: 'round',
    inner: '#14161e',
    soft: true,
    patches: '#20242f',
  },
  cat: {
    coat: ['#fff', '#fdf3e6', '#e3bfa0'],
    muzzle: '#fff',
    eye: '#26a98c',
    nose: '#f0788a',
    ears: 'point',
    inner: '#ff9aa8',
    soft: true,
  },
  pig: {
    coat: ['#ffd3da', '#ff9fb2', '#e0617f'],
    eye: '#4a2030',
    ears: 'point',
    inner: '#ff7f98',
    soft: true,
    snout: true,
  },
  rabbit: {
    coat: ['#fff', '#eef0fa', '#b9bfdc'],
    muzzle: '#fff',
    eye: '#d8386a',
    nose: '#f58aa0',
    ears: 'long',
    inner: '#ffb3c4',
    soft: true,
  },
  bear: {
    coat: ['#b98352', '#7d4c2a', '#472613'],
    muzzle: '#dcb48a',
    eye: '#ffcf5a',
    ears: 'round',
    fangs: true,
  },
  bull: {
    coat: ['#a86a45', '#6b3a22', '#361a10'],
    muzzle: '#c79a78',
    eye: '#ff9a2e',
    ears: 'side',
    horns:
      'M70-98C110-120 150-130 170-170C182-200 176-226 164-242C206-226 226-180 212-138C196-92 140-64 96-66Z',
    snout: true,
  },
}

export function beast(s: Sketch, name: string) {
  const b = BEASTS[name]!
  const [light, main, dark] = b.coat
  const coat = s.ball(light, `${main} 45`, dark)
  const [ear, inside] = EARS[b.ears]
  const line = '#1c0f14'
  // Draws the right half and reuses it, flipped at x 0, as the left half.
  const both = (half: string) => `<g id="m">${half}</g><use href="#m" transform="scale(-1 1)"/>`
  // Runs down the right side only, from the top at x 0 to the chin at x 0.
  const head = whole('M0-124C64-130 116-104 134-48C150 4 134 54 96 88C70 124 40 146 0 146')
  const eye = b.soft
    ? `${b.patches ? `<ellipse cx="62" cy="4" rx="38" ry="44" fill="${b.patches}" transform="rotate(24 62 4)"/>` : ''}<ellipse cx="58" cy="0" rx="24" ry="29" fill="${s.down('#140a10', b.eye!)}"/><circle cx="66" cy="-11" r="9" fill="#fff"/><circle cx="50" cy="12" r="5" fill="#fff" opacity=".6"/>`
    : `<path d="M22 14C34-18 70-30 100-22C94 8 58 30 22 14Z" fill="${line}"/><path d="M32 9C42-12 70-22 92-17C84 5 56 20 32 9Z" fill="${s.down('#fff', b.eye!)}"/><ellipse cx="64" cy="-3" rx="7" ry="13"/><path d="M14 6C26-30 70-48 114-38C76-34 42-20 14 6Z" fill="${dark}"/>`
  // Later parts cover earlier ones: mane, horns, ears, head, then inner ears and eyes, marks and
  // muzzle. The head hides the roots of the ears. Inner ears and eyes stay outside the group with
  // the stroke, so they get no outline from it.
  return `${b.mane ? `<path fill="${s.down(...b.mane)}" stroke="${line}" stroke-width="9" d="${mane()}"/>` : ''}<g stroke="${line}" stroke-width="9">${both(
    `${b.horns ? `<path d="${b.horns}" fill="${s.down('#fffbe6', '#c9a46a')}"/>` : ''}<path d="${ear}" fill="${b.patches ?? main}"/>`,
  )}<path d="${head}" fill="${coat}"/></g>${both2(`<path d="${inside}" fill="${b.inner ?? dark}"/>${eye}`)}${b.marks ? `<path d="${b.marks}" fill="${line}"/>` : ''}${muzzle(s, b)}`

  // Like `both`, but with an id of its own. With the same id, the second `use` would show the
  // ears' group again instead of the eyes.
  function both2(half: string) {
    return `<g id="n">${half}</g><use href="#n" transform="scale(-1 1)"/>`
  }
  function mane() {
    let d = ''
    for (let i = 0; i < 22; i++) {
      // Starts at the top and goes round clockwise, switching between radius 208 and 150 about the
      // point 0 10. The first two points are 0 -198 and 42 -134. The number of points must stay
      // even, or two short ones would meet where the path closes.
      const a = (i / 22) * Math.PI * 2
      const r = i % 2 ? 150 : 208
      d += `${i ? 'L' : 'M'}${Math.round(Math.sin(a) * r)} ${Math.round(10 - Math.cos(a) * r)}`
    }
    return `${d}Z`
  }
}

function muzzle(s: Sketch, b: Beast) {
  const line = '#1c0f14'
  if (b.snout)
    return `<ellipse cy="62" rx="62" ry="46" fill="${s.down(b.muzzle ?? '#ffc0cc', b.coat[2])}" stroke="${line}" stroke-width="7"/><ellipse cx="24" cy="60" rx="11" ry="16" fill="${line}"/><ellipse cx="-24" cy="60" rx="11" ry="16" fill="${line}"/>`
  // The mouth comes after the fangs, so its line runs across their roots. The nose covers the top
  // of the mouth's middle line.
  return `<path fill="${b.muzzle}" d="${whole('M0 34C34 26 78 48 74 82C70 112 34 116 26 118C20 134 10 138 0 138')}"/>${b.fangs ? '<path fill="#fff" d="M-34 98l7 28 11-24zM34 98l-7 28-11-24z"/>' : ''}<path fill="none" stroke="${line}" stroke-width="7" d="M0 66V92C-12 108-36 108-48 92M0 92C12 108 36 108 48 92"/><path fill="${b.nose ?? line}" d="${whole('M0 30C18 28 34 32 32 44C28 58 10 66 0 70')}"/><path fill="#fff" opacity=".5" d="M-16 38h20l-10 7z"/>`
}
