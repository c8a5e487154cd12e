/*
 * Holds the table of game makers: their ids, the kinds of games they supply and the look of their
 * logos. The table is built once, as the module loads: in each row, `mark` packs the look and
 * `maker` adds the id and the slug. Most ids come from a shared counter, so the order of the rows
 * matters. `lists.ts` uses the table for the provider list, and `marks.ts` turns the looks into
 * drawings.
 */
import type { FaceName } from './covers/lettering'

/**
 * A tab without a test of its own holds the games whose `kind` equals its slug, so a kind and its
 * tab in `tabs.ts` must be spelt alike.
 */
export type Kind =
  'slots' | 'live-casino' | 'fishing' | 'crash' | 'table-games' | 'bingo' | 'arcade' | 'scratch' | 'sports'

export interface Maker {
  /** "KX" is the operator itself. Games of "TZ" can only be played in pesos. */
  id: string
  /**
   * `gamesFor` searches this too, in lower case, so a player who types the name of a maker finds
   * its games.
   */
  name: string
  /**
   * Part of the paths of the logo pictures, such as `/operator/makers/oxbow-nine.svg`, so a
   * changed name also changes where the pictures must be.
   */
  slug: string
  kinds: Kind[]
  /** How many games the maker gets, compared with the shares of the others. */
  share: number
  /**
   * The sign must be a key of `SIGNS`, so a misspelt one in the table doesn't compile.
   */
  mark: { face: FaceName; colours: [string, string]; sign: keyof typeof SIGNS }
}

/** The signs in the makers' logos, drawn on a square of 100. */
export const SIGNS = {
  peak: 'M50 6L94 90H66L50 56 34 90H6Z',
  drop: 'M50 4C70 34 86 50 86 66A36 32 0 0 1 14 66C14 50 30 34 50 4ZM50 44C42 58 36 62 36 70A14 13 0 0 0 64 70C64 62 58 58 50 44Z',
  horns: 'M6 8C10 40 24 50 36 50L50 94 64 50C76 50 90 40 94 8C80 26 66 30 50 30S20 26 6 8Z',
  sun: 'M50 30A20 20 0 1 1 49.9 30ZM46 4H54V20H46ZM46 80H54V96H46ZM4 46H20V54H4ZM80 46H96V54H80ZM15 21L21 15 32 26 26 32ZM79 15L85 21 74 32 68 26ZM15 79L26 68 32 74 21 85ZM85 79L79 85 68 74 74 68Z',
  wing: 'M4 20C40 10 80 16 96 50C70 40 60 44 50 52C70 50 80 56 84 72C60 60 44 62 34 70C50 70 58 76 60 90C20 88 4 60 4 20Z',
  tower: 'M14 10H30V24H42V10H58V24H70V10H86V40L76 50V90H24V50L14 40ZM42 90V68A8 8 0 0 1 58 68V90Z',
  bolt: 'M58 2L14 56H44L36 98 86 38H54Z',
  leaf: 'M90 8C92 60 70 92 30 88L14 96 8 90 20 76C4 40 40 10 90 8ZM28 70C44 44 60 34 72 28C56 30 36 46 28 70Z',
  wave: 'M4 60C20 20 50 20 60 46C66 60 80 60 96 46C92 84 60 92 44 70C34 54 20 56 4 60ZM4 34C20 8 50 4 66 24C50 18 24 20 4 34Z',
  cube: 'M50 4L92 27V73L50 96 8 73V27ZM50 18L24 32 50 46 76 32ZM20 42V66L44 80V55ZM80 42L56 55V80L80 66Z',
  gear: 'M40 4H60L63 18 76 24 88 16 98 34 88 44V56L98 66 88 84 76 76 63 82 60 96H40L37 82 24 76 12 84 2 66 12 56V44L2 34 12 16 24 24 37 18ZM50 34A16 16 0 1 0 50.1 34Z',
  ring: 'M50 4A46 46 0 1 1 49.9 4ZM50 26A24 24 0 1 0 50.1 26Z',
  crest:
    'M8 10C24 16 38 14 50 4C62 14 76 16 92 10C94 50 84 82 50 98C16 82 6 50 8 10ZM50 26L40 46 20 48 34 62 30 82 50 72 70 82 66 62 80 48 60 46Z',
  moon: 'M66 6A46 46 0 1 0 94 70A38 38 0 0 1 66 6Z',
  fox: 'M6 6L32 30H68L94 6C98 44 86 70 50 96C14 70 2 44 6 6ZM28 50L42 58 36 66ZM72 50L58 58 64 66Z',
  kite: 'M50 2L90 44 50 98 10 44ZM50 18L26 44H50ZM50 44V78L74 44Z',
  bars: 'M8 56H26V94H8ZM34 34H52V94H34ZM60 6H78V94H60ZM84 70H96V94H84Z',
  eye: 'M2 50C24 16 76 16 98 50C76 84 24 84 2 50ZM50 28A22 22 0 1 0 50.1 28ZM50 40A10 10 0 1 1 49.9 40Z',
  star: 'M50 2L62 36 98 38 70 60 80 96 50 76 20 96 30 60 2 38 38 36Z',
  shell: 'M50 94L4 44C10 14 34 4 50 4S90 14 96 44ZM50 80L30 20 22 26ZM50 80L70 20 78 26ZM50 76L56 12H44Z',
}

const mark = (face: FaceName, sign: keyof typeof SIGNS, from: string, to: string): Maker['mark'] => ({
  face,
  sign,
  colours: [from, to],
})

/**
 * Only rows without an id of their own take a number, because a default parameter is evaluated
 * only when its argument is missing. Okapi Lane gets 122, Tanzaro has "TZ", and Marbleroom goes on
 * with 123. A row inserted further up shifts the numbers of the later ones.
 */
let nextId = 101
/**
 * `kinds` is one text with single spaces between the kinds. It is a plain string, so the compiler
 * doesn't notice a misspelt kind here.
 */
function maker(
  name: string,
  share: number,
  kinds: string,
  look: Maker['mark'],
  id = String(nextId++),
): Maker {
  // Only spaces become hyphens: "Cobalt Finch" gives "cobalt-finch". Other punctuation in a name
  // would stay in the slug and so in the picture paths.
  const slug = name.toLowerCase().replaceAll(' ', '-')
  // 'slots arcade scratch' becomes three kinds. The cast only tells the compiler so and checks
  // nothing while running.
  return { id, name, slug, share, kinds: kinds.split(' ') as Kind[], mark: look }
}

/**
 * Add new makers at the end to keep the existing ids. The position also sets the order of
 * `makerRows` and the palette of each cover in `makerCover`.
 */
export const makers: Maker[] = [
  maker('Morvane', 9, 'slots', mark('epic', 'crest', '#ffe9a0', '#d8901c')),
  maker('Tilliko', 8, 'slots arcade', mark('round', 'drop', '#7af0ff', '#2a8af0')),
  maker('Oxbow Nine', 7, 'slots table-games', mark('slab', 'horns', '#fff', '#c8d0e0')),
  maker('Saffrano', 7, 'slots', mark('playful', 'sun', '#ffd83a', '#ff7a1c')),
  maker('Kestrelle', 6, 'slots scratch', mark('norse', 'wing', '#fff', '#9ac8ff')),
  maker('Dunmarrow', 6, 'slots', mark('norse', 'tower', '#e8ecf6', '#a0acc8')),
  maker('Zubaro', 6, 'slots crash', mark('neon', 'bolt', '#c8ff3a', '#3ad86a')),
  maker('Larkmint', 6, 'slots bingo', mark('round', 'leaf', '#a8ffc8', '#1ac08a')),
  maker('Ondavia', 5, 'slots fishing', mark('tech', 'wave', '#8af4ff', '#1a9ae0')),
  maker('Pixhollow', 5, 'slots arcade', mark('neon', 'cube', '#ff9ae0', '#a03af0')),
  maker('Ferrowick', 5, 'slots table-games', mark('tall', 'gear', '#fff', '#c0a080')),
  maker('Junokai', 5, 'slots fishing', mark('comic', 'ring', '#ff8a7a', '#f0203c')),
  maker('Noctivo', 5, 'slots', mark('tech', 'moon', '#d8c8ff', '#8a5af0')),
  maker('Brindlefox', 5, 'slots scratch', mark('playful', 'fox', '#ffc07a', '#f0641c')),
  maker('Cindral', 4, 'slots crash', mark('comic', 'kite', '#ffe14a', '#f0480c')),
  maker('Maravox', 4, 'slots', mark('fat', 'bars', '#ff9ac8', '#f02a8a')),
  maker('Peppergate', 4, 'slots', mark('slab', 'sun', '#ffb0a0', '#e0301c')),
  maker('Wrenlight', 4, 'slots bingo', mark('epic', 'eye', '#fff', '#ffe9a0')),
  maker('Glimmerjack', 4, 'slots arcade scratch', mark('fat', 'star', '#fff3b0', '#ffb01c')),
  maker('Bronzetide', 4, 'slots fishing', mark('slab', 'shell', '#ffd0a0', '#c87a3a')),
  maker('Lumivara', 3, 'slots', mark('epic', 'ring', '#e8fff4', '#5ae0b0')),
  maker('Okapi Lane', 3, 'slots', mark('tall', 'leaf', '#fff', '#e0c890')),
  maker('Tanzaro', 3, 'slots bingo', mark('round', 'kite', '#c8f0ff', '#3a9af0'), 'TZ'),
  maker('Marbleroom', 9, 'live-casino', mark('epic', 'tower', '#fff', '#d8c8a0')),
  maker('Halcyra', 7, 'live-casino table-games', mark('tech', 'eye', '#fff', '#8ad8c8')),
  maker('Velvetine', 6, 'live-casino', mark('epic', 'crest', '#ffd0dc', '#e04a6a')),
  maker('Tidewhistle', 5, 'fishing arcade', mark('playful', 'shell', '#8af0ff', '#1a8ac8')),
  maker('Cobalt Finch', 4, 'table-games arcade scratch', mark('tall', 'wing', '#a8c8ff', '#3a6af0')),
  maker('Quickwren', 7, 'crash arcade', mark('comic', 'bolt', '#fff', '#ff8a3a')),
  maker('Grandora', 5, 'sports bingo', mark('tech', 'star', '#fff', '#7af0a0')),
  maker('Kelvo Originals', 1, 'crash arcade', mark('round', 'bolt', '#02e291', '#45c698'), 'KX'),
]
