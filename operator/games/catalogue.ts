/*
 * Builds the whole catalogue once, while the module loads, from the themes and the live tables.
 * All random choices come from one seeded source, so an added, removed or moved draw changes the
 * games that follow it. The steps depend on their order: games are created, ranked, given dealers
 * if they are live, and then spread out by `apart`. The sportsbooks are copies of finished sports
 * games, and the lookups at the end cover both groups.
 */
import { seededRandom } from '../records'
import type { CoverPlan } from './covers/cover'
import type { Bend, FaceName } from './covers/lettering'
import { dealers } from './covers/people'
import { type Kind, type Maker, makers } from './makers'
import { LIVE_ROOMS, LIVE_TABLES, type Theme, themes } from './themes'

export interface Game {
  baseId: number
  name: string
  slug: string
  maker: Maker
  kind: Kind
  /** The key of a live game in `LIVE_TABLES`; empty for all other games. */
  live: string
  /** The house edge in percent. */
  edge: string
  hasDemo: boolean
  underMaintenance: boolean
  /** How popular the game is, from 0 (most) to 1. */
  rank: number
  /** For how many days the game has been online. */
  age: number
  /**
   * What the cover is drawn from. A live game's `motif` is empty until the dealers are handed out
   * below.
   */
  plan: CoverPlan
}

const LIGHT_FACES: FaceName[] = ['playful', 'comic', 'tall', 'tech', 'slab']
const BENDS: Bend[] = ['flat', 'arch', 'bridge', 'rise', 'swell']
const luck = seededRandom(2026)
const games: Game[] = []
const taken = new Set<string>()

function makerOf(kind: Kind): Maker {
  const own = makers.filter(({ kinds }) => kinds.includes(kind))
  // A weighted draw: shares are subtracted until the place falls below 0. With shares 3 and 1, a
  // draw of 0.8 gives 3.2, then 0.2, then -0.8, so the second maker is chosen. At least one maker
  // must offer the kind.
  let place = luck.next() * own.reduce((sum, { share }) => sum + share, 0)
  return own.find(({ share }) => (place -= share) < 0) ?? own[0]!
}

function add(
  name: string,
  kind: Kind,
  live: string,
  look: Omit<CoverPlan, 'title' | 'maker' | 'bend' | 'seed'>,
) {
  // Apostrophes go first, so that "Dragon's Gold" becomes `dragons-gold` and not `dragon-s-gold`.
  const slug = name
    .toLowerCase()
    .replace(/'/g, '')
    .replace(/[^a-z0-9]+/g, '-')
  // The first game with a slug wins. Its doubles leave before taking a number, so the ids have no
  // gaps.
  if (taken.has(slug)) return
  taken.add(slug)
  const maker = makerOf(kind)
  const seed = games.length
  games.push({
    baseId: 10_001 + seed,
    name,
    slug,
    maker,
    kind,
    live,
    edge: (live ? luck.between(50, 530) / 100 : luck.between(200, 690) / 100).toFixed(2),
    hasDemo: !live && luck.next() < 0.85,
    underMaintenance: luck.next() < 0.008,
    rank: luck.next(),
    age: Math.floor(luck.next() * 1400),
    plan: { ...look, title: name, maker: maker.name, bend: luck.pick(BENDS), seed },
  })
}

/** Chooses a typeface for a title. Long titles get one with short outlines, so that the picture's file stays small. */
function faceFor(title: string, faces: FaceName[]) {
  const light = faces.filter((face) => LIGHT_FACES.includes(face))
  // Titles of 14 or more characters get a light face of the theme, or any light face if the theme
  // has none.
  return title.length < 14 ? luck.pick(faces) : luck.pick(light.length ? light : LIGHT_FACES)
}

function addTheme({ kind, count, first, things, scenes, palettes, faces, inks }: Theme) {
  // The sort key is drawn once per pair, which keeps the comparison below consistent while it
  // shuffles.
  const names = first.flatMap((word) => things.map((thing) => ({ word, thing, order: luck.next() })))
  names.sort((a, b) => a.order - b.order)
  for (const { word, thing } of names.slice(0, count)) {
    const [name, motif, beside] = thing
    const sequel = kind === 'slots' && luck.next() < 0.13 ? luck.pick([' II', ' Deluxe', ' 2']) : ''
    // Without a sequel both titles are equal and the set keeps one. With a sequel both games are
    // added, so a theme can yield more than `count`.
    for (const title of new Set([`${word} ${name}`, `${word} ${name}${sequel}`]))
      add(title, kind, '', {
        motif,
        beside,
        scene: luck.pick(scenes),
        palette: luck.pick(palettes),
        face: faceFor(title, faces),
        ink: luck.pick(inks),
      })
  }
}

for (const theme of themes) addTheme(theme)
for (const [live, { names, beside }] of Object.entries(LIVE_TABLES))
  for (const room of LIVE_ROOMS)
    for (const table of names)
      add(`${room} ${table}`, 'live-casino', live, {
        motif: '',
        beside,
        scene: luck.pick(['felt', 'curtain', 'burst']),
        palette: luck.pick(['wine', 'night', 'jade', 'violet', 'amber', 'steel', 'teal']),
        face: luck.pick(['tall', 'tech']),
        ink: luck.pick(['gold', 'pearl', 'ice']),
      })

/**
 * A sorted copy: `games` stays in the order of ids, but the game objects are shared, so the motifs
 * set below show in both lists.
 */
const byRank = games.toSorted((a, b) => a.rank - b.rank)
for (const [i, { plan }] of byRank.filter(({ live }) => live).entries())
  plan.motif = dealers[i % dealers.length]!

/** All games, the most popular first, but with games that have the same picture kept apart. */
export const allGames: readonly Game[] = apart(byRank)

/**
 * Empties the array it is given, so `byRank` has no entries afterwards.
 */
function apart(waiting: Game[]) {
  const placed: Game[] = []
  while (waiting.length) {
    const near = new Set(placed.slice(-14).map(({ plan }) => plan.motif))
    // Takes the most popular of the next 80 games whose motif isn't among the last 14 placed. If
    // there is none, -1 becomes 0 below and the first waiting game is taken despite the
    // repetition.
    const next = waiting.slice(0, 80).findIndex(({ plan }) => !near.has(plan.motif))
    placed.push(...waiting.splice(Math.max(next, 0), 1))
  }
  return placed
}

/** Providers of sports bets. The app opens them like games, but no list of games has them. */
export const sportsbooks = ['BTI Sport', 'Digitain Sport'].map((name, i): Game => {
  // The themes must yield a sports game with each of these motifs, or reading `look.plan` throws
  // while the module loads.
  const look = games.find(
    ({ kind, plan }) => kind === 'sports' && plan.motif === ['football', 'basketball'][i],
  )!
  return {
    ...look,
    baseId: 9001 + i,
    name,
    slug: `${name.toLowerCase().replace(' ', '-')}-game`,
    hasDemo: false,
    underMaintenance: false,
    plan: { ...look.plan, title: name },
  }
})

const byId = new Map([...games, ...sportsbooks].map((game) => [game.baseId, game]))
const bySlug = new Map([...games, ...sportsbooks].map((game) => [game.slug, game]))
export const gameById = (id: number) => byId.get(id)
export const gameBySlug = (slug: string) => bySlug.get(slug)
