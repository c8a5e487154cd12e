/*
 * Draws people as head-and-shoulders portraits: one function paints the figure from a Look, and
 * the entries add costume through three slots, behind, body and head. The slots are places in the
 * painting order, so a fan goes under the hair, a collar between dress and chin, and a hat over
 * the fringe. The dealers are generated from a table and the other characters are written out one
 * by one. Costume coordinates rely on the fixed head, with its chin at y 96 and its eyes at 38 to
 * either side.
 */
import { gold, type Motif } from './classics'
import { disc, fill, INK, inked, line, type Sketch, star, whole } from './sketch'

/**
 * Light, main and dark tone. The face uses them in that order; the neck runs dark, main, dark, and
 * the dark one also draws the nose.
 */
const SKINS = [
  ['#ffe4cc', '#f4bc94', '#d08a64'],
  ['#f8d0a8', '#dca070', '#a86a42'],
  ['#d8a070', '#a86a3e', '#74401f'],
  ['#a8704a', '#74442a', '#482514'],
] as const
/**
 * Upper and lower colour of the hair. The second one is also the colour of the eyebrows.
 */
const HAIRS = [
  ['#5a4038', '#1c1014'],
  ['#ffe9a0', '#d8902a'],
  ['#d86a2a', '#7a220c'],
  ['#8a5a34', '#3a1c0c'],
  ['#c8a0ff', '#5a1ac8'],
  ['#f4f6ff', '#a0acd0'],
] as const

/**
 * skin and hair are indexes into SKINS and HAIRS, and their literal types keep them in range. A
 * new row in either table therefore needs its number added here before a look can use it.
 */
interface Look {
  skin: 0 | 1 | 2 | 3
  hair: 0 | 1 | 2 | 3 | 4 | 5
  eyes: string
  dress: [string, string]
  style: 'long' | 'bob' | 'bun' | 'short'
  /**
   * When left out, the style decides: a muted brown for short, red for the others.
   */
  lips?: string
}

/** Head and shoulders of a person, seen from the front. */
function person(s: Sketch, look: Look, over: { behind?: string; head?: string; body?: string } = {}) {
  const [light, main, dark] = SKINS[look.skin]
  const hair = s.down(...HAIRS[look.hair])
  // The short style changes more than the hair: it also selects the broader shoulders, the wider
  // jaw, the thinner eye line of 5 instead of 7, the heavier brows of 9 instead of 6, and the
  // default lips.
  const man = look.style === 'short'
  // Right halves of the hair behind the head, painted before neck, dress and face. The long one
  // falls to y 190, over which the shoulders are then drawn, while the short one ends at y 0,
  // behind the face.
  const back = {
    long: 'M0-146C96-150 128-90 118-20C112 50 150 90 128 190L0 190',
    bob: 'M0-146C100-150 130-80 116-10C112 30 116 60 90 84L0 60',
    bun: 'M0-190C44-190 54-160 40-140C100-130 110-60 96 0L0 20',
    short: 'M0-142C80-146 104-100 92-30L0 0',
  }[look.style]
  // The hair over the forehead, painted after the eyes. For long and bun this is a right half that
  // gets mirrored, which makes a centre parting. For bob and short it is a complete fringe that
  // starts left of the middle, at -40 and -70, and is drawn once, so the parting sits to one side.
  const front = {
    long: 'M-6-128C50-140 104-100 98 10C92-20 70-50 40-66C26-74 4-92-6-128Z',
    bob: 'M-40-124C40-150 108-100 98 20C88-20 84-40 76-52C30-50-20-70-40-124Z',
    bun: 'M-6-124C50-134 96-96 90-20C80-60 40-76-6-124Z',
    short: 'M-70-110C-20-160 100-140 90-30C84-50 80-60 70-72C20-60-40-74-70-110Z',
  }[look.style]
  // The order here is what gives the slots their meaning. body follows the dress but comes before
  // the face, so the chin stays in front of it; head comes last and can cover hair, eyes and
  // mouth.
  return (
    (over.behind ?? '') +
    inked(
      fill(hair, whole(back)) +
        fill(s.across(dark, main, dark), 'M-30 60H30V130H-30Z') +
        fill(
          s.down(...look.dress),
          whole(
            man
              ? 'M0 128L36 108C70 124 140 130 166 160C182 190 186 230 186 260L0 260'
              : 'M0 150L40 112C70 124 130 124 150 154C166 190 170 230 172 260L0 260',
          ),
        ) +
        (over.body ?? '') +
        fill(
          s.ball(light, `${main} 60`, dark),
          whole(
            man ? 'M0-104C60-104 84-60 82-12C82 40 50 92 0 96' : 'M0-104C58-104 82-64 78-14C76 36 34 94 0 96',
          ),
        ),
      8,
    ) +
    s.both(
      disc('#ff6a6a', 50, 34, 17, ' opacity=".25"') +
        fill('#fff', 'M13 3C22-18 48-22 62-4C52 13 26 14 13 3Z') +
        disc(look.eyes, 38, -3, 12) +
        disc('#0c0810', 38, -3, 6) +
        disc('#fff', 42, -8, 4) +
        line(INK, man ? 5 : 7, man ? 'M12 2C22-18 48-22 62-6' : 'M11 4C20-20 48-24 66-10') +
        line(HAIRS[look.hair][1], man ? 9 : 6, 'M14-28C28-40 48-40 64-28'),
    ) +
    line(dark, 5, 'M-8 34C-3 40 3 40 8 34') +
    fill(
      look.lips ?? (man ? '#b8604a' : '#d8203c'),
      'M-24 58C-12 50-5 53 0 55C5 53 12 50 24 58C12 74-12 74-24 58Z',
    ) +
    line('#7a1a24', 3, 'M-20 59C-8 63 8 63 20 59') +
    inked(look.style === 'long' || look.style === 'bun' ? s.both(fill(hair, front)) : fill(hair, front), 7) +
    (over.head ?? '')
  )
}

/**
 * The pair type is needed: without it the array would be inferred as string[], which does not fit
 * dress in Look.
 */
const suit: [string, string] = ['#3a3a5a', '#12101e']
const wine: [string, string] = ['#c01a3a', '#5a0418']
const teal: [string, string] = ['#1a9a8a', '#04443e']

/**
 * A plain constant, as it needs no gradient from a sketch. The lenses are centred on the eyes at
 * 38, and with a radius of 29 their inner edges lie at 9, where the bridge begins. Their fill is
 * mostly transparent, so the eyes show through.
 */
const GLASSES =
  line('#14101c', 6, 'M9-2H-9M66-8L80-12M-66-8L-80-12') +
  [-38, 38].map((x) => disc('#ffffff2e', x, -2, 29, ' stroke="#14101c" stroke-width="6"')).join('')
/** A beard that leaves the mouth free. */
const beard = (s: Sketch, hair: Look['hair']) =>
  fill(
    s.down(...HAIRS[hair]),
    whole('M0 42C30 40 50 40 84-4C84 70 40 116 0 120'),
    ` stroke="${INK}" stroke-width="6"`,
  ) + fill('#b8604a', 'M-22 66C-8 74 8 74 22 66C12 82-12 82-22 66Z')

/** The dealers at the live tables, in an order where neighbours look different. */
const DEALERS: (Look & { has?: 'glasses' | 'beard' })[] = [
  { skin: 0, hair: 0, eyes: '#4a7a3a', dress: suit, style: 'long' },
  { skin: 3, hair: 0, eyes: '#5a3418', dress: wine, style: 'short', has: 'beard' },
  { skin: 1, hair: 1, eyes: '#2a8ac8', dress: wine, style: 'bun' },
  { skin: 1, hair: 0, eyes: '#5a3418', dress: suit, style: 'short' },
  { skin: 3, hair: 0, eyes: '#5a3418', dress: teal, style: 'bob' },
  { skin: 0, hair: 2, eyes: '#3a8a5a', dress: suit, style: 'short', has: 'beard' },
  { skin: 2, hair: 0, eyes: '#4a2a14', dress: wine, style: 'long' },
  { skin: 0, hair: 5, eyes: '#3a6ac8', dress: teal, style: 'short', has: 'glasses' },
  { skin: 0, hair: 2, eyes: '#2a9a6a', dress: suit, style: 'bob' },
  { skin: 2, hair: 3, eyes: '#5a3418', dress: suit, style: 'bun' },
  { skin: 0, hair: 1, eyes: '#2a8ac8', dress: teal, style: 'short' },
  { skin: 3, hair: 0, eyes: '#4a2a14', dress: suit, style: 'bun', has: 'glasses' },
  { skin: 1, hair: 2, eyes: '#3a8a5a', dress: teal, style: 'long' },
  { skin: 2, hair: 0, eyes: '#4a2a14', dress: suit, style: 'short', has: 'beard' },
  { skin: 0, hair: 1, eyes: '#2a8ac8', dress: wine, style: 'bob', has: 'glasses' },
  { skin: 0, hair: 3, eyes: '#3a6ac8', dress: teal, style: 'short' },
  { skin: 1, hair: 0, eyes: '#5a3418', dress: wine, style: 'bun' },
  { skin: 0, hair: 1, eyes: '#4a7a3a', dress: suit, style: 'long' },
]

/**
 * Takes a look and returns the motif that draws it, so nothing is drawn until a cover asks for it.
 * Each dealer gets the same white shirt front and red bow tie. Glasses and beard go into the head
 * slot, after the mouth, which is why beard paints lips of its own.
 */
const dealer =
  (look: (typeof DEALERS)[number]): Motif =>
  (s) =>
    person(s, look, {
      body:
        fill('#fff', 'M-40 112L0 190 40 112 60 120 0 260-60 120Z') +
        fill('#c00a2a', 'M0 148L-34 132V168ZM0 148L34 132V168Z') +
        disc('#e5122e', 0, 149, 9),
      head: look.has === 'glasses' ? GLASSES : look.has === 'beard' ? beard(s, look.hair) : '',
    })
/**
 * The names come from the position in the table, counted from 1, so inserting or moving a row
 * gives later dealers another face under the same name. Adding at the end keeps the existing ones.
 */
export const dealers = DEALERS.map((_, i) => `dealer_${i + 1}`)

/**
 * Being a key here also affects the layout: cover looks the main motif up in this object and, if
 * it is found, shows the smaller picture on the right without its mirrored copy.
 */
export const people = {
  ...Object.fromEntries(DEALERS.map((look, i) => [dealers[i]!, dealer(look)])),

  // The wreath is a right half that is mirrored, and the triangle in the middle is added once,
  // outside the mirroring. The blue disc comes after the inked group, to lie on top of it.
  goddess: (s) =>
    person(
      s,
      { skin: 0, hair: 1, eyes: '#1a8ac8', dress: ['#fff', '#c8d4f0'], style: 'long' },
      {
        head:
          inked(
            s.both(
              fill(
                gold(s),
                'M0-118C40-124 80-100 92-64L82-58C66-84 40-98 0-100ZM30-122L44-156 58-116ZM66-104L92-132 88-92Z',
              ),
            ) + fill(gold(s), 'M0-180L16-120H-16Z'),
            6,
          ) + disc('#1a9af0', 0, -112, 9),
        body: s.both(fill(gold(s), 'M40 112L150 154 140 176 30 132Z')),
      },
    ),
  // The five colours run across the collar, so blue and gold alternate from side to side. The
  // short lines at the eyes start at x 66, where the eye line of person ends, and lengthen it
  // outwards.
  nile_queen: (s) =>
    person(
      s,
      { skin: 2, hair: 0, eyes: '#16a06a', dress: ['#fff', '#d8c8a0'], style: 'bob', lips: '#b81a3a' },
      {
        head:
          inked(
            fill(gold(s), 'M-100-84C-50-120 50-120 100-84V-62C50-92-50-92-100-62Z') +
              fill(gold(s), 'M0-176C22-170 22-140 12-126L14-92H-14L-12-126C-22-140-22-170 0-176Z'),
            6,
          ) +
          s.both(line('#0a8ac8', 6, 'M66-8L92-2')) +
          disc('#e5122e', 0, -146, 8),
        body: fill(
          s.across('#1a6af0', '#ffcf33', '#1a6af0', '#ffcf33', '#1a6af0'),
          whole('M0 170L44 108C80 116 116 124 130 140C110 190 60 206 0 210'),
        ),
      },
    ),
  // The hat has to go into head: it spans about -190 to -84 and so covers the top of the long
  // hair, which reaches -146. The gold trim runs along the brim and has to follow its curve.
  pirate_queen: (s) =>
    person(
      s,
      { skin: 1, hair: 2, eyes: '#1a9a8a', dress: ['#e0203c', '#6a0418'], style: 'long' },
      {
        head:
          inked(
            fill(
              s.down('#5a4a6a', '#1a1424'),
              'M-176-84C-110-96-100-190 0-190S110-96 176-84C110-50 60-92 0-92S-110-50-176-84Z',
            ),
            8,
          ) +
          line('#ffcf33', 8, 'M-166-84C-110-66-60-104 0-104S110-66 166-84') +
          fill('#ffe9c0', star(5, 26, 11, 0, 0, -140)),
      },
    ),
  // The crown is one full outline from left to right, so a change to a spike on one side needs its
  // counterpart on the other to stay even.
  snow_queen: (s) =>
    person(
      s,
      { skin: 0, hair: 5, eyes: '#2aa8f0', dress: ['#a0e4ff', '#1a5ac8'], style: 'long', lips: '#c84a8a' },
      {
        head:
          inked(
            fill(
              s.down('#fff', '#5ac8ff'),
              'M-92-80L-104-150-58-116-40-186-14-126 0-210 14-126 40-186 58-116 104-150 92-80C50-112-50-112-92-80Z',
            ),
            7,
          ) + disc('#fff', 0, -128, 8),
      },
    ),
  // The hat bends to the right, with its tip at 60 -226, so it is a full outline and cannot be
  // mirrored from a half.
  enchantress: (s) =>
    person(
      s,
      { skin: 0, hair: 4, eyes: '#a02af0', dress: ['#5a2a9a', '#1a0a3a'], style: 'long', lips: '#8a1a9a' },
      {
        head:
          inked(
            fill(
              s.down('#6a3ab8', '#1f0a4a'),
              'M-160-70C-100-90-74-100-64-120C-40-190 0-220 60-226C40-190 44-160 66-116C80-96 110-86 160-70C100-40-100-40-160-70Z',
            ),
            8,
          ) + fill('#ffe14a', star(5, 22, 9, 0, 0, -130)),
      },
    ),
  // The fan uses the behind slot, so hair and shoulders cover its lower part. Its ribs spread from
  // 0 60, the point where the fan's outline also closes; moving one means moving the other. The
  // flower sits to the right at 66 -116, and its centre disc repeats that position.
  geisha: (s) =>
    person(
      s,
      { skin: 0, hair: 0, eyes: '#3a1a14', dress: ['#f04a8a', '#8a0a5a'], style: 'bun', lips: '#e0102c' },
      {
        behind:
          inked(fill(s.down('#ff5a4a', '#a00a2a'), 'M-196-40C-190-160-90-226 0-226S190-160 196-40L0 60Z')) +
          line('#ffcf33', 5, 'M0 60L-180-90M0 60L-130-160M0 60L-50-210M0 60L50-210M0 60L130-160M0 60L180-90'),
        head:
          fill('#ffb0d0', star(5, 32, 18, 0, 66, -116), ` stroke="${INK}" stroke-width="5"`) +
          disc('#ffe14a', 66, -116, 8) +
          line('#ffcf33', 9, 'M-90-170L-30-140'),
      },
    ),
  // The red band is a thick stroke along the crown of the hat, with the star painted over its
  // middle. The scarf is in body, so the chin stays in front of it.
  cowgirl: (s) =>
    person(
      s,
      { skin: 1, hair: 1, eyes: '#3a8a4a', dress: ['#4a8ad8', '#1a3a7a'], style: 'long' },
      {
        head:
          inked(
            fill(
              s.down('#d8904a', '#6a300c'),
              'M-180-96C-120-80-90-92-78-112C-74-190-30-206 0-186C30-206 74-190 78-112C90-92 120-80 180-96C150-44-150-44-180-96Z',
            ),
            8,
          ) +
          line('#e5122e', 15, 'M-76-108C-30-92 30-92 76-108') +
          fill('#ffe14a', star(5, 18, 8, 0, 0, -98)),
        body: fill('#e5122e', 'M-50 108C-20 130 20 130 50 108L60 130 0 190-60 130Z'),
      },
    ),
  // The short style gives him the broad shoulders and heavy brows. The feather follows the turban
  // inside the inked group, and the jewel at 0 -112 is painted last, to cover the feather's foot
  // at 0 -110.
  genie: (s) =>
    person(
      s,
      { skin: 2, hair: 0, eyes: '#f0a01c', dress: ['#a02af0', '#3a0a7a'], style: 'short' },
      {
        head:
          inked(
            fill(
              s.ball('#fff', '#5ae0d8 50', '#0a6a8a'),
              'M-104-70C-130-150-60-200 0-196S130-150 104-70C50-110-50-110-104-70Z',
            ) + fill('#fff', 'M0-110C-20-160-10-200 20-216C30-190 30-150 0-110Z'),
            8,
          ) + disc('#e5122e', 0, -112, 14, ` stroke="#ffcf33" stroke-width="6"`),
      },
    ),
  // The beard comes first in head, so it covers the mouth but stays under the cap. Its argument 3
  // repeats the hair index of the look and has to change with it, or beard and hair would differ
  // in colour.
  captain: (s) =>
    person(
      s,
      { skin: 1, hair: 3, eyes: '#2a6ac8', dress: ['#2a4a9a', '#0c1a4a'], style: 'short' },
      {
        body:
          s.both(fill(gold(s), 'M100 128L166 158 176 186 108 164Z')) +
          fill('#fff', 'M-40 112L0 170 40 112V140L0 210-40 140Z'),
        head:
          beard(s, 3) +
          inked(
            fill(s.down('#fff', '#c0cce8'), 'M-104-92C-130-150-90-176 0-176S130-150 104-92Z') +
              fill('#14203c', 'M-100-96C-50-112 50-112 100-96L92-64C40-84-40-84-92-64Z'),
            8,
          ) +
          fill(gold(s), star(8, 22, 10, 0, 0, -134)),
      },
    ),
} satisfies Record<string, Motif> as Record<string, Motif>
