/*
 * Draws the classic slot symbols, such as fruit, gems and treasure, as SVG markup around the point
 * 0 0. Each motif is a function that asks the sketch for its colours and joins the layers into one
 * string, in which later layers cover earlier ones. Some motifs are composed of others: the chest,
 * the pot and the coins share `coin`, the jewels reuse `gem`, and the pot bears a small clover.
 * Moving a layer within a motif therefore changes what is hidden.
 */
import { disc, fill, INK, inked, line, moved, oval, shine, type Sketch, star, turned, whole } from './sketch'

export type Motif = (s: Sketch) => string

/**
 * A function and not a constant, because the fill has to come from the sketch that is being drawn.
 */
export const gold = (s: Sketch) => s.down('#fff3b0', '#ffcf33 40', '#f09b0c 75', '#b85c00')
const leafGreen = (s: Sketch) => s.slant('#b8f25a', '#2f9a2a')

const fruit = (s: Sketch, light: string, main: string, dark: string) => s.ball(light, `${main} 45`, dark)

/**
 * The inner disc is 3 lower and 3 smaller than the dark one beneath it. So the dark edge is 6 wide
 * at the top and vanishes at the bottom, which makes the face look sunken.
 */
function coin(s: Sketch, sign = star(5, 40, 17)) {
  return (
    inked(disc(gold(s), 0, 0, 78)) +
    disc('#d88a10', 0, 0, 58) +
    disc(s.down('#f7b52a', '#ffe37a'), 0, 3, 55) +
    fill('#b86a06', sign)
  )
}

/**
 * See-through white and black planes that work over any gem colour. Their corners lie on the
 * outline in `gem`, so the two must be changed together.
 */
const gemFacets =
  fill('#fff', 'M-92-112L-52-32H52L92-112Z', ' opacity=".5"') +
  fill('#fff', 'M-162-32L-92-112-52-32ZM-52-32H52L0 152Z', ' opacity=".25"') +
  fill('#000', 'M162-32L52-32 0 152Z', ' opacity=".22"') +
  fill('#fff', 'M-92-112L-52-32 0-112ZM92-112L52-32 0-112Z', ' opacity=".3"')
/**
 * Three colours per gem in the order in which `s.down` gets them. `as const` keeps them as
 * fixed-length tuples, which lets them be spread into its arguments.
 */
export const GEMS = {
  sapphire: ['#7fe0ff', '#0a6cff', '#062a9a'],
  ruby: ['#ff9a9a', '#f0163c', '#7a0228'],
  emerald: ['#a6ffc0', '#10b85a', '#04603a'],
  amethyst: ['#f0b0ff', '#a02af0', '#4a0a8a'],
} as const
const gem = (s: Sketch, kind: keyof typeof GEMS) =>
  inked(fill(s.down(...GEMS[kind]), 'M-92-112H92L162-32 0 152-162-32Z')) + gemFacets

/**
 * Bare outlines around 0 0, without colour or ink, so that the user of a suit chooses both.
 */
export const SUITS = {
  heart: 'M0-30C-14-74-80-70-80-14C-80 34-20 56 0 84C20 56 80 34 80-14C80-70 14-74 0-30Z',
  spade:
    'M0-84C-20-50-78-26-78 20C-78 60-30 66-12 38C-14 62-22 74-34 84H34C22 74 14 62 12 38C30 66 78 60 78 20C78-26 20-50 0-84Z',
  diamond: 'M0-88L62 0 0 88-62 0Z',
  club: 'M0-84C-30-84-46-56-32-32C-62-44-86-22-82 6C-78 38-36 46-12 26C-14 56-22 74-34 84H34C22 74 14 56 12 26C36 46 78 38 82 6C86-22 62-44 32-32C46-56 30-84 0-84Z',
}

/**
 * The cast at the end turns the keys into plain strings, so the compiler doesn't notice a misspelt
 * or removed motif.
 */
export const classics = {
  // The stems are one path drawn twice, 24 wide and then 10 wide, which leaves a dark edge of 7 on
  // both sides. The cherries come later and cover the stems' lower ends.
  cherries: (s) =>
    line('#1d3d0c', 24, 'M-62 40C-50-40-10-100 60-140C74-90 74-20 76 50') +
    line('#5fae2e', 10, 'M-62 40C-50-40-10-100 60-140C74-90 74-20 76 50') +
    inked(
      fill(leafGreen(s), 'M60-140C20-194-56-194-104-150C-60-112 10-110 60-140Z') +
        disc(fruit(s, '#ff9d8c', '#e5122e', '#6e0220'), -68, 82, 80) +
        disc(fruit(s, '#ff9d8c', '#e5122e', '#6e0220'), 78, 100, 76),
    ) +
    line('#1d7a1c', 5, 'M40-144C0-160-40-160-80-150') +
    shine(-96, 48, 16, 28, 40) +
    shine(50, 70, 15, 26, 40),

  // Three nested bowls make the slice: at the cut they reach to 176, 156 and 144, so the dark rind
  // is 20 wide and the pale one 12.
  melon: (s) =>
    turned(
      -14,
      inked(fill(s.down('#2f9a3a', '#0c5a22'), 'M-176-50H176C176 70 100 150 0 150S-176 70-176-50Z')) +
        fill('#eaffc0', 'M-156-50H156C156 60 90 130 0 130S-156 60-156-50Z') +
        fill(s.down('#ff6a6a', '#e3143c'), 'M-144-50H144C144 52 84 118 0 118S-144 52-144-50Z') +
        fill(
          INK,
          'M-80-14q10 14 0 24q-10-10 0-24M-28 10q10 14 0 24q-10-10 0-24M28-14q10 14 0 24q-10-10 0-24M80 0q10 14 0 24q-10-10 0-24M0 60q10 14 0 24q-10-10 0-24',
        ) +
        fill('#fff', 'M-144-50H144V-38H-142Z', ' opacity=".4"'),
    ),

  // The highlight is turned along with the fruit. The leaf comes first, so the lemon hides its
  // base.
  lemon: (s) =>
    turned(
      -24,
      inked(
        fill(leafGreen(s), 'M120-70C140-140 60-170-10-150C10-100 70-70 120-70Z') +
          fill(
            fruit(s, '#fffcc8', '#ffd815', '#d97f00'),
            'M-176 6C-150-10-140-26-130-48C-96-118 96-118 130-48C140-26 150-10 176 6C150 20 140 34 130 54C96 126-96 126-130 54C-140 34-150 20-176 6Z',
          ),
      ) + shine(-60, -44, 46, 18, -24),
    ),

  grapes: (s) => {
    const berry = disc(fruit(s, '#f0b6ff', '#8a2be0', '#350a7a'), 0, 0, 45) + shine(-12, -16, 8, 13, 40)
    // Rows from the bottom up, so that upper berries overlap lower ones. The first place belongs
    // to the berry that the others are copied from.
    const places = [
      [0, 150],
      [-42, 84],
      [44, 84],
      [-88, 16],
      [0, 12],
      [90, 16],
      [-46, -52],
      [46, -52],
    ]
    // The replacement moves the original berry to 0 150, and the copies inherit that shift. That
    // is why 150 is subtracted from their y: the place -42 84 becomes a shift of -42 -66, which
    // ends at 84 again. This relies on `copies` putting the original in a group that starts with
    // `<g id`.
    return inked(
      line('#6a3a14', 16, 'M0-90C4-130 20-150 44-170') +
        fill(leafGreen(s), 'M-10-100C-30-170-110-180-150-140C-130-130-140-110-130-90C-90-70-50-70-10-100Z') +
        s
          .copies(berry, ...places.slice(1).map(([x, y]) => `translate(${x} ${y! - 150})`))
          .replace('<g id', '<g transform="translate(0 150)" id'),
      7,
    )
  },

  // A seed's curves are relative, so changing the numbers after its M moves the whole seed. The
  // leaves come after the seeds and cover the top of the berry.
  strawberry: (s) =>
    inked(
      fill(
        fruit(s, '#ff8f86', '#ee1c34', '#8a0426'),
        whole('M0-86C60-124 146-92 136-16C124 70 46 140 0 156'),
      ),
    ) +
    fill(
      '#ffe27a',
      'M-70-30q8 14 0 22q-8-8 0-22M-10-40q8 14 0 22q-8-8 0-22M54-30q8 14 0 22q-8-8 0-22M-40 24q8 14 0 22q-8-8 0-22M22 20q8 14 0 22q-8-8 0-22M76 22q8 14 0 22q-8-8 0-22M-8 80q8 14 0 22q-8-8 0-22M40 72q8 14 0 22q-8-8 0-22',
    ) +
    inked(fill(leafGreen(s), star(7, 104, 40, 0, 0, -94)), 8) +
    shine(-84, -8, 13, 30, 24),

  seven: (s) => {
    // One outline serves three layers. Half of a stroke lies outside the shape, so the gold shows
    // 12 wide and the ink another 10 beyond it, while the red fill covers the inner halves.
    const d = 'M-118-146H128V-84C62-10 30 62 26 152H-66C-56 62-22-10 24-64H-80V-26H-118Z'
    return (
      fill(INK, d, ` stroke="${INK}" stroke-width="44"`) +
      fill('none', d, ` stroke="${gold(s)}" stroke-width="24"`) +
      fill(s.down('#ff6a4a', '#e0102c 50', '#8a0020'), d) +
      fill('#fff', 'M-110-138H120V-100C40-84-30-90-110-104Z', ' opacity=".4"')
    )
  },

  // The clapper comes first. It reaches from 88 to 148 and the bell ends at 104, so the lower 44
  // show.
  bell: (s) =>
    inked(
      disc('#c87a08', 0, 118, 30) +
        fill(gold(s), whole('M0-156C24-156 34-138 28-118C88-102 104-30 110 34C114 66 136 80 146 104L0 104')) +
        fill('#e8920c', 'M-146 104H146L132 78H-132Z'),
    ) + fill('#fff', 'M-60-66C-84-36-86 20-90 58H-62C-60 10-54-40-36-80Z', ' opacity=".55"'),

  horseshoe: (s) => {
    // An open curve, stroked rather than filled: 82 wide in ink and 62 in gold leaves an edge of
    // 10. The dashes of 1 with gaps of 48 put a nail mark at every 49 units.
    const d = 'M-72 134C-152 30-112-118 0-118S152 30 72 134'
    return (
      line(INK, 82, d) +
      line(gold(s), 62, d) +
      line('#9a5200', 8, d, ' stroke-dasharray="1 48"') +
      line('#fff', 7, 'M-120-20C-112-80-60-128 0-134', ' opacity=".7"')
    )
  },

  clover: (s) => {
    // The upper leaf, with its tip at 0 -6. Turning the copies about 0 0 makes the four leaves
    // meet in the middle, over the end of the stem.
    const leaf = fill(
      s.ball('#c8ff7a', '#28b43c 55', '#0a6a2c'),
      'M0-6C-20-60-110-60-94-120C-84-156-20-160 0-120C20-160 84-156 94-120C110-60 20-60 0-6Z',
    )
    return (
      line(INK, 30, 'M0 0C20 70 30 110 70 150') +
      line('#2a9a34', 14, 'M0 0C20 70 30 110 70 150') +
      inked(s.copies(leaf, 'rotate(90)', 'rotate(180)', 'rotate(270)'))
    )
  },

  sapphire: (s) => gem(s, 'sapphire'),
  ruby: (s) => gem(s, 'ruby'),
  emerald: (s) => gem(s, 'emerald'),
  amethyst: (s) => gem(s, 'amethyst'),
  // The sapphire comes last and is larger, so it lies in front of the other two.
  jewels: (s) =>
    moved(-92, -60, 0.62, gem(s, 'ruby'), -18) +
    moved(96, -66, 0.62, gem(s, 'emerald'), 18) +
    moved(0, 46, 0.78, gem(s, 'sapphire')),

  // The red lining lies behind the points, and the band covers their base. The band reaches from
  // 84 to 136, so its stones sit in the middle at 110.
  crown: (s) =>
    inked(
      fill(s.down('#e0243c', '#7a0424'), 'M-96 60C-60-60 60-60 96 60Z') +
        fill(gold(s), 'M-158-62L-84 14 0-126 84 14 158-62 128 104H-128Z') +
        disc(gold(s), 0, -142, 22) +
        disc(gold(s), -164, -78, 19) +
        disc(gold(s), 164, -78, 19) +
        fill('#f7b21c', 'M-134 84H134L126 136H-126Z'),
    ) +
    disc('#e5122e', 0, 110, 17) +
    disc('#18a0ff', -70, 110, 13) +
    disc('#18a0ff', 70, 110, 13) +
    fill('#fff', 'M-136-28L-84 30 0-96 8-60-70 66-118 62Z', ' opacity=".35"'),

  chest: (s) => {
    const wood = s.down('#b86a2c', '#5e2a0c')
    // Made once and copied. The coins go between the open lid and the front, so the front hides
    // their lower edges and they seem to lie inside.
    const one = coin(s)
    return (
      inked(
        fill(wood, 'M-160-30C-170-120-140-156-100-160H100C140-156 170-120 160-30Z') +
          fill('#1a0a06', 'M-140-34C-146-110-120-134-94-136H94C120-134 146-110 140-34Z'),
      ) +
      `<g transform="translate(0 -26)scale(.62)">${s.copies(one, 'translate(-130 16)', 'translate(130 16)', 'translate(-66 40)', 'translate(70 40)')}</g>` +
      inked(
        fill(wood, 'M-160 10H160L146 144H-146Z') +
          fill(
            gold(s),
            'M-160 0H160V30H-160ZM-128 30H-94L-90 144H-120ZM128 30H94L90 144H120ZM-28 12H28V66L0 84-28 66Z',
          ),
      ) +
      fill(INK, 'M0 34a9 9 0 0 1 5 16l4 16h-18l4-16a9 9 0 0 1 5-16')
    )
  },

  // The copies include the large coin's own shift and scale. The first one ends up at -92 23.2
  // with a scale of 0.9, from 0.72 × 60 - 20 and 0.72 × 1.25.
  coins: (s) =>
    s.copies(
      moved(0, 60, 1.25, coin(s)),
      'translate(-92 -20)scale(.72)',
      'translate(100 -36)scale(.64)',
      'translate(6 -134)scale(.58)',
    ),

  ingot: (s) =>
    inked(
      fill(
        gold(s),
        'M-176-62C-120-26-96-24-76-34C-56-110 56-110 76-34C96-24 120-26 176-62C176 50 110 116 0 116S-176 50-176-62Z',
      ),
    ) +
    fill('#a85a00', 'M-76-34C-40 6 40 6 76-34C40-14-40-14-76-34', ' opacity=".6"') +
    shine(-24, -70, 12, 26, 40) +
    fill('#fff', 'M-150-30C-130 40-80 84-20 94C-90 60-120 20-128-16Z', ' opacity=".5"'),

  // The body and rim come after the coins and hide their lower parts. The clover is looked up when
  // the pot is drawn, so renaming that motif would make this call fail.
  pot: (s) =>
    `<g transform="translate(0 -70)scale(.62)">${s.copies(coin(s), 'translate(-130 30)', 'translate(130 30)', 'translate(-64 -34)', 'translate(64 -34)', 'translate(0 44)')}</g>` +
    inked(
      fill(s.ball('#5a6a7a', '#1f2833 50', '#0a0e14'), whole('M0-30L130-30C170 40 120 150 0 150')) +
        fill('#3c4a58', 'M-148-50H148V-14H-148Z'),
    ) +
    moved(0, 68, 0.34, classics.clover!(s)) +
    shine(-98, 40, 10, 34, 14, 0.3),

  // The cord and tassels start under the body. The gold caps reach past its top and bottom at 112
  // and cover both ends of the ribs.
  lantern: (s) =>
    inked(
      line('#8a0a1c', 8, 'M0-180V-120') +
        line(gold(s), 14, 'M0 120V176M-18 124V164M18 124V164') +
        oval(s.across('#a00818', '#ff4a2c 35', '#ffb45a 50', '#ff4a2c 65', '#a00818'), 0, 0, 150, 112) +
        fill(gold(s), 'M-62-122H62L52-94H-52ZM-62 122H62L52 94H-52Z'),
    ) +
    line(
      '#8a0a1c',
      5,
      'M-60-98C-120-40-120 40-60 98M60-98C120-40 120 40 60 98M-22-100C-40-40-40 40-22 100M22-100C40-40 40 40 22 100',
      ' opacity=".6"',
    ),

  // Only the right page and its lines of text are described; `s.both` adds the left ones. The
  // round clasp comes last and covers the fold.
  book: (s) =>
    inked(
      fill(
        s.down('#8a3a14', '#3e1206'),
        'M-170-90C-110-130-40-120 0-96C40-120 110-130 170-90V120C110 90 40 96 0 124C-40 96-110 90-170 120Z',
      ) +
        s.both(
          fill(
            s.across('#c8985a', '#fff1cc 30', '#f0cf90'),
            'M0-92C40-116 100-120 150-92V92C100 70 40 76 0 102Z',
          ),
        ),
      8,
    ) +
    s.both(
      line(
        '#a8743a',
        6,
        'M28-56C60-70 96-70 124-58M28-28C60-42 96-42 124-30M28 30C60 16 96 16 124 28M28 58C60 44 96 44 124 56',
      ),
    ) +
    inked(disc(gold(s), 0, 0, 44), 7) +
    disc(s.ball('#a0fff0', '#0ab8a0 50', '#046058'), 0, 0, 28),

  // The handle is drawn twice: 30 wide within the inked group, then 14 wide in gold, which leaves
  // an edge of 8. The smoke comes first, so the spout covers its lower end.
  lamp: (s) =>
    line(s.down('#d8a0ff', '#7a2af0'), 34, 'M-150-40C-190-110-90-120-110-176', ' opacity=".8"') +
    inked(
      fill('none', 'M96 0C190-50 200 70 100 60', ` stroke-width="30"`) +
        fill(gold(s), 'M-178-56C-130-50-110-10-80-14H90C130 30 90 90 20 96H-30C-100 90-110 20-178-56Z') +
        fill(gold(s), 'M-56-14C-40-70 40-70 56-14ZM-40 96H40L66 132H-66Z') +
        disc('#e5122e', 0, -70, 16),
    ) +
    line('#ffcf33', 14, 'M96 0C190-50 200 70 100 60') +
    shine(-40, 20, 50, 12, 8),
} satisfies Record<string, Motif> as Record<string, Motif>
