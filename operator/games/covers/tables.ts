/*
 * Draws its pictures around the origin, so that they can be turned, scaled and placed by a
 * transform. Small helpers build a card, a chip or the pips of a die, and the entries of `tables`
 * join these with shapes of their own. Gradients and repeated groups take their ids from the
 * `Sketch` passed in, so the markup belongs with the `defs` of that sketch. Within a picture, the
 * order of the strings decides what covers what.
 */
import { letter } from './lettering'
import { gold, type Motif, SUITS } from './classics'
import { disc, fill, INK, inked, line, moved, oval, shine, type Sketch, star, turned } from './sketch'

/**
 * The card turns around a point 88 below its lower edge, so that several cards spread like a hand.
 * At 26 degrees its centre moves about 84 to the right and 19 down.
 */
function card(suit: keyof typeof SUITS, angle: number) {
  const red = suit === 'heart' || suit === 'diamond'
  return `<g transform="rotate(${angle} 0 170)"><rect x="-74" y="-126" width="148" height="208" rx="16" fill="#fff" stroke="${INK}" stroke-width="8"/>${moved(0, -20, 0.62, fill(red ? '#e0102c' : '#1a1424', SUITS[suit]))}${moved(-50, -98, 0.2, fill(red ? '#e0102c' : '#1a1424', SUITS[suit]))}${moved(50, 56, 0.2, fill(red ? '#e0102c' : '#1a1424', SUITS[suit]))}</g>`
}

/**
 * The dashed ring has a circumference of about 364.4, and a dash with its gap takes 60.7, which
 * gives six white blocks. Another radius needs other dash lengths. The ring stands outside `inked`
 * and sets its own stroke.
 */
const chip = (s: Sketch, colour: string, dark: string) =>
  inked(disc(colour, 0, 0, 70), 7) +
  `<circle r="58" fill="none" stroke="#fff" stroke-width="20" stroke-dasharray="24 36.7"/>` +
  disc(dark, 0, 0, 42) +
  fill(gold(s), star(5, 28, 12))

/**
 * `dice` removes exactly this fill from the markup to recolour the pips, so the colour must be the
 * same in both places.
 */
const pips = (places: number[][]) => places.map(([x, y]) => disc('#1a1424', x!, y!, 13)).join('')

/** Pictures of casino tables, balls and races. */
export const tables = {
  // Eighteen red fields of 10 degrees lie on a dark disc, which shows through between them as the
  // dark fields. The green field is painted over the first red one and has nearly the same
  // corners. The gold disc of radius 94 then covers the inner ends at 92.
  roulette: (s) => {
    let red = ''
    for (let i = 0; i < 18; i++) {
      const [a, b] = [i * 20, i * 20 + 10].map((angle) => (angle * Math.PI) / 180) as [number, number]
      // Angle 0 is at the top and angles run clockwise. At radius 150, 10 degrees gives `26 -148`,
      // which is also a corner of the green field.
      const at = (angle: number, r: number) =>
        `${Math.round(Math.sin(angle) * r)} ${Math.round(-Math.cos(angle) * r)}`
      red += `M${at(a, 150)}L${at(b, 150)} ${at(b, 92)} ${at(a, 92)}Z`
    }
    // The spoke ends at x 1 because a gradient measured by the bounding box is not painted on a
    // line without width. The white ball is about 123 from the middle, between the edges of the
    // coloured ring.
    return (
      inked(disc(s.ball('#d8904a', '#8a4414 55', '#3c1604'), 0, 0, 186)) +
      disc(gold(s), 0, 0, 158) +
      disc('#14101c', 0, 0, 150) +
      fill('#e0102c', red) +
      fill('#12a04a', 'M0-150L26-148 16-90 0-92Z') +
      disc(gold(s), 0, 0, 94) +
      disc(s.ball('#c87a3a', '#6a300c 60', '#3c1604'), 0, 0, 86) +
      s.copies(
        line(gold(s), 13, 'M0 0L1-62') + disc('#ffe27a', 0, -62, 11),
        'rotate(90)',
        'rotate(180)',
        'rotate(270)',
      ) +
      disc(gold(s), 0, 0, 26) +
      disc('#fff', 88, -86, 14, ` stroke="${INK}" stroke-width="4"`) +
      `<path fill="none" stroke="#fff" stroke-width="9" opacity=".5" d="M-150-84A172 172 0 0 1-40-167"/>`
    )
  },

  // Each card is painted over the one to its left, as they come in order of angle.
  cards: () => card('club', -26) + card('diamond', -9) + card('spade', 9) + card('heart', 26),
  aces: (s) =>
    card('spade', -14) +
    card('heart', 12) +
    moved(-96, 110, 0.86, chip(s, '#e0102c', '#8a0420')) +
    moved(86, 126, 0.8, chip(s, '#1a6af0', '#0a2a8a')),
  // The red chip comes last and is larger, so it lies on top of the other two.
  chips: (s) =>
    moved(-76, 66, 1.08, chip(s, '#12a04a', '#04602a')) +
    moved(80, 60, 1.08, chip(s, '#1a6af0', '#0a2a8a')) +
    moved(0, -50, 1.3, chip(s, '#e0102c', '#8a0420')),

  dice: () => {
    // The three faces meet at the corner 0 -8. The pips are not projected by code: their places
    // must be chosen to fall on the right face.
    const die = (light: string, main: string, dark: string) =>
      inked(
        fill(light, 'M0-110L100-60 0-8-100-60Z') +
          fill(main, 'M-100-60L0-8V112L-100 56Z') +
          fill(dark, 'M100-60L0-8V112L100 56Z'),
      )
    // On the white die, the flat oval is the one on top, two pips are on the left face and four on
    // the right. The pips of the red die lose their own fill, since it would win over the white
    // inherited from the group.
    return (
      moved(
        64,
        56,
        0.86,
        die('#fff', '#e4e8f4', '#b0b8d0') +
          oval('#1a1424', 0, -60, 20, 11) +
          pips([
            [-74, -14],
            [-26, 62],
            [30, 20],
            [70, 48],
            [30, 76],
            [72, -6],
          ]),
        12,
      ) +
      moved(
        -64,
        -46,
        0.94,
        die('#ff7a6a', '#e0102c', '#9a0424') +
          `<g fill="#fff">${pips([
            [-50, 24],
            [28, 14],
            [72, 40],
            [-40, -60],
            [40, -60],
          ]).replaceAll(' fill="#1a1424"', '')}</g>`,
        -14,
      )
    )
  },

  balls: (s) => {
    // The ball is drawn with a radius of 100 and then scaled, so its outline scales as well: 9
    // becomes about 8.6 for a radius of 96 and 6.3 for 70. The box of the number has its middle at
    // 0 -4, like the white disc behind it.
    const ball = (
      number: string,
      x: number,
      y: number,
      r: number,
      light: string,
      main: string,
      dark: string,
    ) =>
      moved(
        x,
        y,
        r / 100,
        inked(disc(s.ball(light, `${main} 50`, dark), 0, 0, 100)) +
          disc('#fff', 0, -4, 50) +
          fill(INK, letter(number, 'round', { x: -40, y: -50, width: 80, height: 92 }, 'flat').path) +
          shine(-50, -60, 12, 24, 46),
      )
    return (
      ball('7', -88, -66, 78, '#ffd0d0', '#f0203c', '#7a0420') +
      ball('21', 90, -74, 70, '#fff3b0', '#ffb80c', '#b85c00') +
      ball('3', -70, 96, 70, '#c8ffd0', '#18b050', '#04602a') +
      ball('88', 62, 66, 96, '#c0ecff', '#1a8af0', '#0a2a8a')
    )
  },

  // The five seams join the corners of the middle patch to corners of the outer patches, such as
  // 50 -16 to 106 -66. Moving a patch means moving the end of its seam.
  football: (s) =>
    inked(disc(s.ball('#fff', '#eef2fa 60', '#8a98b8'), 0, 0, 160)) +
    fill(
      INK,
      'M0-52L50-16 30 42H-30L-50-16ZM-38-154L0-122 38-154C20-162-20-162-38-154ZM110-114L106-66 150-50C150-80 130-104 110-114ZM-110-114L-106-66-150-50C-150-80-130-104-110-114ZM66 144L84 96 132 88C120 114 100 134 66 144ZM-66 144L-84 96-132 88C-120 114-100 134-66 144Z',
    ) +
    line(INK, 7, 'M0-52V-122M50-16L106-66M30 42L84 96M-30 42L-84 96M-50-16L-106-66') +
    shine(-72, -92, 18, 38, 46, 0.8),

  // The seams end on the edge of the ball: 108 118 is 160 from the middle.
  basketball: (s) =>
    inked(disc(s.ball('#ffc07a', '#f0741c 50', '#9a300a'), 0, 0, 160)) +
    line(INK, 9, 'M0-160V160M-160 0H160M-108-118C-30-60-30 60-108 118M108-118C30-60 30 60 108 118') +
    shine(-66, -88, 16, 34, 46),

  // The handles are drawn twice, 40 wide in ink and 20 wide in gold, which leaves an outline of 10
  // on each side. The stroke of `inked` can't do this, because `line` sets its own. The cup
  // follows and covers their ends.
  trophy: (s) =>
    inked(
      line(INK, 40, 'M-96-120C-190-130-180 10-70 20M96-120C190-130 180 10 70 20') +
        line(gold(s), 20, 'M-96-120C-190-130-180 10-70 20M96-120C190-130 180 10 70 20') +
        fill(gold(s), 'M-106-156H106C106-40 70 40 20 56V100H-20V56C-70 40-106-40-106-156Z') +
        fill(s.down('#5a3a2a', '#1f100a'), 'M-70 100H70L90 160H-90Z'),
    ) +
    fill('#fff', star(5, 54, 23, 0, 0, -74), ' opacity=".9"') +
    shine(-72, -90, 10, 44, 8),

  // The cuff comes after the hand and thumb to cover their lower ends. The stripe and the
  // highlight are outside `inked` but inside the turn, so they tilt with the glove.
  glove: (s) =>
    turned(
      -14,
      inked(
        fill(
          s.ball('#ff9a8a', '#e0142c 50', '#7a0420'),
          'M-70 90C-130 40-140-60-90-120C-40-170 80-160 120-100C150-50 140 50 84 90Z',
        ) +
          fill(
            s.ball('#ff8a7a', '#c80e28 60', '#7a0420'),
            'M-76 20C-130 20-160-50-120-80C-80-100-50-60-20-40C0-20-20 20-76 20Z',
          ) +
          fill(s.down('#fff', '#c0c8dc'), 'M-76 90H90L84 166H-70Z'),
      ) +
        line('#e0142c', 12, 'M-72 128H86') +
        shine(40, -104, 44, 15, 16),
    ),

  // The wheels come first, so that only the 34 units below the body show. `both` needs the lamp of
  // the right side and adds the left one.
  racer: (s) =>
    inked(
      fill('#14101c', 'M-170 40H-116V126H-170ZM116 40H170V126H116Z') +
        fill(s.down('#ff6a5a', '#c00c2a 50', '#6a0420'), whole12()) +
        fill(s.down('#c8f0ff', '#1a5a9a'), 'M-80-30C-70-76-50-90 0-90S70-76 80-30Z') +
        fill('#14101c', 'M-70 60H70L56 96H-56Z'),
    ) +
    s.both(
      fill(s.glow('#fff', '#ffe98a'), 'M76 14L142 2 136 36 90 40Z', ` stroke="${INK}" stroke-width="6"`),
    ) +
    fill('#fff', 'M-18-26H18L26 50H-26Z', ' opacity=".9"') +
    fill('#fff', 'M-60-40C-54-66-40-78-10-80L-30-40Z', ' opacity=".6"'),

  // The trail is outside the turn and uses upright coordinates. Its end at 20 30 disappears under
  // the plane.
  plane: (s) =>
    line('#fff', 16, 'M-216 176C-120 160-40 110 20 30', ' opacity=".5" stroke-dasharray="2 30"') +
    turned(
      -28,
      inked(
        fill(s.down('#ff6a5a', '#a00a2a'), 'M-140-20L-176-90H-134L-80-20ZM-10 0L-60 110H0L76 10Z') +
          fill(
            s.down('#fff', '#ff5a4a 45', '#b80c2a'),
            'M-160-10C-100-50 60-60 130-34C160-22 170-8 170 4C160 26 100 34 40 34C-40 34-130 20-160-10Z',
          ) +
          fill(s.down('#c8f4ff', '#1a7ac8'), 'M20-50C30-90 80-90 96-42Z') +
          oval('#ffe27a', 178, 2, 9, 70),
      ),
    ),

  // The envelope ends at 84 and the basket starts at 130, so the ropes must bridge that gap from
  // 88. The stripes are outside `inked` and get no outline.
  balloon: (s) =>
    inked(
      fill(
        s.across('#b80c2a', '#ff6a4a 30', '#ffd08a 48', '#ff6a4a 66', '#a00a2a'),
        'M0-206C100-206 140-130 130-70C120-20 70 30 44 84H-44C-70 30-120-20-130-70C-140-130-100-206 0-206Z',
      ) + fill(s.down('#d8904a', '#7a3a10'), 'M-40 130H40L32 186H-32Z'),
    ) +
    line(INK, 6, 'M-40 88L-34 130M40 88L34 130') +
    fill(
      '#ffe14a',
      'M-50-196C-84-120-70-20-26 84H0C-40-20-50-120-12-206ZM50-196C84-120 70-20 26 84H0C40-20 50-120 12-206Z',
      ' opacity=".9"',
    ) +
    shine(-84, -120, 12, 40, 14, 0.5),

  // The fuse is light on a wider line of ink, with 7 to spare on each side. The spark covers its
  // far end and the neck its near end, and the ball then covers the foot of the neck.
  bomb: (s) =>
    line(INK, 26, 'M50-90C70-150 110-130 130-170') +
    line('#e8c88a', 12, 'M50-90C70-150 110-130 130-170') +
    fill(
      s.glow('#fff', '#ffd81c 40', '#f0480c'),
      star(8, 52, 22, 0, 136, -176),
      ` stroke="${INK}" stroke-width="6"`,
    ) +
    inked(
      turned(28, fill('#3a4660', 'M-36-140H36V-100H-36Z')) +
        disc(s.ball('#7a8cb0', '#262f48 50', '#0a0c18'), -10, 36, 128),
    ) +
    shine(-66, -30, 18, 38, 42, 0.7),

  pyramid: (s) => {
    // Row r has r + 2 pins, 62 apart and centred on 0, so neighbouring rows are offset by half a
    // gap. The top row is at -31 and 31, and the fifth runs from -155 to 155 at y 98. `flatMap`
    // removes one level only, so the pairs stay whole.
    const pins = [0, 1, 2, 3, 4].flatMap((row) =>
      Array.from({ length: row + 2 }, (_, i) => [(i - (row + 1) / 2) * 62, row * 52 - 110]),
    )
    // The slots start at -180 and step by 74, so the last one ends at 180. The trail ends at x 74,
    // the middle of the fourth slot, which spans 42 to 106.
    return (
      pins.map(([x, y]) => disc('#fff', x!, y!, 10)).join('') +
      ['#f0203c', '#ff8a1c', '#ffd81c', '#ff8a1c', '#f0203c']
        .map(
          (colour, i) =>
            `<rect x="${i * 74 - 180}" y="142" width="64" height="46" rx="10" fill="${colour}" stroke="${INK}" stroke-width="6"/>`,
        )
        .join('') +
      inked(disc(s.ball('#ffd0ec', '#f02a9a 50', '#7a0458'), 22, -160, 30), 7) +
      line(
        '#ff8ad0',
        9,
        'M22-160C-10-120 40-90 8-60S60-10 40 40 70 90 74 124',
        ' opacity=".6" stroke-dasharray="1 20"',
      )
    )
  },
} satisfies Record<string, Motif> as Record<string, Motif>

/**
 * Both sides of the car body are written out, so a change on one side must be repeated on the
 * other with the sign of x reversed. `whole` can't build it from this text, since `segments` does
 * not recognise `H` and `V`.
 */
function whole12() {
  return 'M0-110C50-110 84-96 100-40C150-30 176-4 176 40V92H-176V40C-176-4-150-30-100-40C-84-96-50-110 0-110Z'
}
