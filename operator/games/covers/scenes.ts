/*
 * Builds the backgrounds of covers as strings of SVG elements on an area of 456 by 632. A scene
 * takes a `Sketch` and three colours, registers its gradients on the sketch while it runs, and
 * returns the markup that refers to them by id. So the `defs` of that same sketch must be read
 * after the scene has been drawn. SVG paints in order of appearance, which is why each scene fills
 * the whole area first and adds nearer things later.
 */
import { disc, fill, line, oval, type Sketch, star } from './sketch'

/** Light, middle and deep colour of a scene. */
export type Palette = readonly [string, string, string]
/**
 * `satisfies` checks that each entry has three colours but keeps the keys as literal names. A
 * colour must contain no space, because scenes append a place and an opacity to it and `Sketch`
 * splits that text at spaces.
 */
export const PALETTES = {
  sky: ['#a8ecff', '#1f8af0', '#0a2a8a'],
  dawn: ['#ffe9a0', '#ff8a4a', '#8a1a5a'],
  dusk: ['#ffb0c8', '#a03ad0', '#2a0a6a'],
  wine: ['#ff8a7a', '#b8142c', '#3c0414'],
  jade: ['#a8ffd0', '#0f9a6a', '#04343a'],
  forest: ['#d8f47a', '#3a9a2a', '#0a3a24'],
  violet: ['#e8b8ff', '#7a2ae0', '#240a5a'],
  night: ['#7ab0ff', '#2a3ab0', '#0a0c34'],
  amber: ['#fff0a0', '#f0a01c', '#7a3404'],
  ice: ['#fff', '#6ac8f8', '#144a9a'],
  rose: ['#ffe0f0', '#ff6ab8', '#9a0a6a'],
  lava: ['#ffe14a', '#f0480c', '#4a040c'],
  steel: ['#d0dcf0', '#5a7098', '#182038'],
  teal: ['#a0fff4', '#0a9ab0', '#042c54'],
} satisfies Record<string, Palette>

const W = 456
const H = 632
const all = `M0 0h${W}v${H}H0z`

/**
 * Draws wedges of light from the point 228 250, where `glow` has its centre too. `strength` is the
 * opacity in the middle, and it falls to 0 at the rim. The bottom corners are about 445 away, so a
 * length of 480 carries the wedges past the edges.
 */
function rays(s: Sketch, count: number, colour = '#fff', strength = 0.32) {
  let d = ''
  for (let i = 0; i < count; i++) {
    // A wedge takes the first half of its share of the circle and leaves the second half open.
    // With a count of 10, wedge 0 runs from 0 to 18 degrees and wedge 1 starts at 36.
    const [a, b] = [i, i + 0.5].map((part) => (part / count) * Math.PI * 2) as [number, number]
    // Angle 0 points up and angles grow clockwise. For a count of 10 the first wedge becomes `M0
    // 0L0 -480 148 -457Z`.
    const at = (angle: number) => `${Math.round(Math.sin(angle) * 480)} ${Math.round(-Math.cos(angle) * 480)}`
    d += `M0 0L${at(a)} ${at(b)}Z`
  }
  return fill(s.glow(`${colour} 0 ${strength}`, `${colour} 100 0`), d, ' transform="translate(228 250)"')
}
/**
 * Both stops have the same colour and differ only in opacity, so the disc has no visible edge,
 * even with a radius of 200 that fits inside the picture.
 */
const glow = (s: Sketch, [light]: Palette, strength = 0.9, radius = 270) =>
  disc(s.glow(`${light} 0 ${strength}`, `${light} 100 0`), 228, 250, radius)

/**
 * Gradients are measured against the bounding box of their own shape, not the picture, so moving
 * the outermost points of a path also shifts its colours.
 */
export const scenes = {
  burst: (s: Sketch, p: Palette) => fill(s.down(p[1], p[2]), all) + rays(s, 14) + glow(s, p),

  // The rays are in the deep colour here: they stand out against the light middle and merge with
  // the deep edges.
  fan: (s: Sketch, p: Palette) =>
    fill(s.glow(p[0], `${p[1]} 45`, p[2]), all) + rays(s, 9, p[2], 0.5) + glow(s, p, 0.6, 200),

  // Both banks of cloud run from -20 to 480 and down to 640, so that their sides and bottom stay
  // outside the picture.
  clouds: (s: Sketch, p: Palette) =>
    fill(s.down(p[1], `${p[0]} 70`, '#fff'), all) +
    rays(s, 12, '#fff', 0.4) +
    fill(
      '#fff',
      'M-20 470C0 400 70 400 90 440C110 380 190 390 200 440C230 410 290 420 300 460C330 400 410 400 420 450C450 440 480 460 480 500V640H-20Z',
      ' opacity=".75"',
    ) +
    fill(
      s.down('#fff', p[0]),
      'M-20 540C20 480 80 490 100 520C140 470 210 480 230 530C270 490 340 500 350 540C390 510 450 510 480 560V640H-20Z',
    ),

  // The two pale discs overlap: the inner one ends up with 1 - 0.75 × 0.7, about 0.48 of white,
  // and the ring around it with 0.25.
  hills: (s: Sketch, p: Palette) =>
    fill(s.down(p[1], `${p[0]} 60`), all) +
    disc('#fff', 228, 240, 190, ' opacity=".25"') +
    disc('#fff', 228, 240, 130, ' opacity=".3"') +
    fill(p[1], 'M0 400C90 330 160 340 250 390C330 340 400 340 456 380V632H0Z') +
    fill(s.down(p[1], p[2]), 'M0 460C110 400 200 430 280 460C360 430 420 430 456 450V632H0Z'),

  space: (s: Sketch, p: Palette) => {
    let stars = ''
    // The remainders scatter the stars without chance, so the picture is the same each time: the
    // first ones are at 31 13, 204 110 and 377 207. A subpath of no length shows only under round
    // or square line caps, which `line` does not set itself.
    for (let i = 0; i < 26; i++) stars += `M${(i * 173 + 31) % 456} ${(i * 97 + 13) % 460}h0`
    return (
      fill(s.down('#070818', p[2]), all) +
      oval(s.glow(`${p[1]} 0 .9`, `${p[1]} 100 0`), 120, 180, 260, 200) +
      oval(s.glow(`${p[0]} 0 .5`, `${p[0]} 100 0`), 330, 320, 230, 170) +
      line('#fff', 5, stars, ' opacity=".8"')
    )
  },

  // The three shafts are one path and share one fade that ends at 560. The outer two stop at 520,
  // where about 0.04 of opacity is left.
  deep: (s: Sketch, p: Palette) =>
    fill(s.down(p[0], `${p[1]} 35`, p[2]), all) +
    fill(
      s.down('#fff 0 .5', '#fff 100 0'),
      'M60 0H130L90 520H-60ZM190 0H240L280 560H140ZM300 0H390L520 520H340Z',
    ) +
    fill(
      p[2],
      'M0 632V470C20 440 34 480 40 510C50 450 70 440 76 500C90 470 104 500 100 632ZM456 632V440C430 420 424 470 416 500C400 440 380 450 380 510C360 480 350 520 356 632Z',
    ) +
    '<g fill="none" stroke="#fff" stroke-width="4" opacity=".6"><circle cx="66" cy="300" r="15"/><circle cx="96" cy="240" r="8"/><circle cx="394" cy="180" r="18"/><circle cx="370" cy="120" r="8"/><circle cx="410" cy="340" r="10"/></g>',

  // The lighter faces reuse the tip and left corner of the darker pyramids, so move them together.
  // The sand comes last and hides the bases at 470.
  desert: (s: Sketch, p: Palette) =>
    fill(s.down(p[1], `${p[0]} 60`), all) +
    disc(s.glow('#fff', `${p[0]} 50`, `${p[0]} 100 0`), 228, 220, 230) +
    fill('#a85a1c', 'M-60 470L90 270 240 470ZM250 470L380 310 510 470Z') +
    fill('#d8883a', 'M-60 470L90 270 60 470ZM250 470L380 310 350 470Z') +
    fill(s.down('#f0b860', '#a8581c'), 'M0 450C120 420 200 470 300 450S420 440 456 460V632H0Z'),

  // The column is 86 wide, so a shift of 370 puts its copy flush with the right edge. The grooves
  // at 404 and 422 are those at 34 and 52 plus the same 370.
  temple: (s: Sketch, p: Palette) => {
    const column = fill(s.across('#fff', `${p[0]} 40`, p[1]), 'M0 0H86V34H70V560H16V34H0Z')
    return (
      fill(s.glow(p[0], `${p[1]} 60`, p[2]), all) +
      rays(s, 10) +
      s.copies(column, 'translate(370)') +
      line(p[1], 6, 'M34 50V540M52 50V540M404 50V540M422 50V540', ' opacity=".6"')
    )
  },

  // The transform flips first and then moves, so x becomes 456 - x and the inner corner at 170
  // lands on 286. The valance is drawn last to cover the tops of both drapes.
  curtain: (s: Sketch, p: Palette) =>
    fill(s.glow(p[0], `${p[1]} 55`, p[2]), all) +
    rays(s, 10) +
    s.copies(
      fill(
        s.across(p[2], `${p[1]} 25`, `${p[2]} 45`, `${p[1]} 70`, p[2]),
        'M0 0H170C150 180 90 300 30 360C40 440 30 540 0 632Z',
      ),
      'translate(456)scale(-1 1)',
    ) +
    fill(
      s.down('#ffe9a0', '#d8881c'),
      'M0 0H456V26C400 60 340 60 304 26C270 60 190 60 152 26C116 60 50 60 0 26Z',
    ),

  leaves: (s: Sketch, p: Palette) => {
    const leaf =
      fill(s.slant('#9ae84a', '#0a6a3a'), 'M0 0C60-50 150-40 190 30C120 50 40 50 0 0Z') +
      line('#0a4a2a', 4, 'M0 0C60 6 120 16 180 28')
    // `replace` changes only the first `<g `, the group that `copies` wraps around the leaf. The
    // `use` elements repeat that group with its transform, so the copies are turned by 14 degrees
    // more than they say: -34 becomes -20.
    return (
      fill(s.glow(p[0], `${p[1]} 55`, p[2]), all) +
      rays(s, 10) +
      s
        .copies(
          leaf,
          'translate(-10 90)rotate(-34)',
          'translate(-20 330)rotate(-14)',
          'translate(466 60)rotate(150)',
          'translate(476 250)rotate(196)',
          'translate(470 410)rotate(210)',
        )
        .replace('<g ', '<g transform="translate(-14 10)rotate(14)" ')
    )
  },

  // The slanted lines are mirrored around x 228, so the ends of a pair add up to 456, as 60 and
  // 396 do. The gaps between the level lines grow from 30 to 42 and 58 to give depth.
  neon: (s: Sketch, p: Palette) =>
    fill(s.down('#12062e', `${p[2]} 50`, '#0a0420'), all) +
    disc(s.down('#ffe14a', '#ff3a9a'), 228, 240, 170) +
    line(
      '#ff4ad8',
      4,
      'M0 430H456M0 460H456M0 502H456M0 560H456M228 430V632M170 430L60 632M112 430L-110 632M40 430L-330 632M286 430L396 632M344 430L566 632M416 430L786 632',
      ' opacity=".8"',
    ) +
    fill('#1a0a3a', 'M0 430V330H40V290H84V350H110V310H130V430ZM456 430V300H420V340H390V280H352V350H330V430Z'),

  // The table is centred on the bottom edge, so only its upper half shows, and with it only the
  // first half of the green gradient.
  felt: (s: Sketch, p: Palette) =>
    fill(s.glow(p[1], p[2]), all) +
    glow(s, p, 0.5) +
    oval('#5a2a10', 228, 620, 360, 230) +
    oval(s.down('#1ab86a', '#04502c'), 228, 632, 340, 216) +
    `<ellipse cx="228" cy="640" rx="290" ry="176" fill="none" stroke="#ffe9a0" stroke-width="5" opacity=".7"/>`,

  // The stars can share one path because `star` begins with an absolute move and closes its shape.
  frost: (s: Sketch, p: Palette) =>
    fill(s.down(p[2], `${p[1]} 60`, p[0]), all) +
    glow(s, p, 0.8) +
    fill(
      s.down('#fff', p[1]),
      'M0 632V420L40 350 70 440 96 390 130 500 156 632ZM456 632V400L420 330 392 430 362 380 330 500 300 632Z',
      ' opacity=".9"',
    ) +
    fill(
      '#fff',
      star(4, 22, 4, 0, 70, 120) +
        star(4, 15, 3, 0, 390, 170) +
        star(4, 18, 4, 0, 400, 60) +
        star(4, 12, 3, 0, 50, 270),
    ),

  // The opacities multiply: the flame tips have 0.9 × 0.8 = 0.72. The sparks have no length and
  // depend on line caps like the stars of `space`.
  embers: (s: Sketch, p: Palette) =>
    fill(s.down(p[2], `${p[1]} 75`, p[0]), all) +
    glow(s, p, 0.7) +
    fill(
      s.down(`${p[0]} 0 .9`, p[1]),
      'M0 632V440C20 500 50 470 40 390C90 430 90 500 130 480C170 460 150 420 170 380C210 430 200 490 250 480C300 470 280 410 310 370C340 420 330 470 370 470C410 460 400 400 430 370C440 420 456 430 456 460V632Z',
      ' opacity=".8"',
    ) +
    line(p[0], 7, 'M60 260h0M110 330h0M390 300h0M350 140h0M90 120h0M420 200h0M30 180h0'),

  // The filled area and the bright line repeat the same curve, so a change to one belongs in the
  // other.
  curve: (s: Sketch, p: Palette) =>
    fill(s.down('#0a0c24', p[2]), all) +
    line(
      '#fff',
      2,
      'M0 90H456M0 190H456M0 290H456M0 390H456M76 0V632M176 0V632M276 0V632M376 0V632',
      ' opacity=".16"',
    ) +
    fill(s.down(`${p[0]} 0 .7`, `${p[1]} 100 0`), 'M0 470C160 460 300 380 420 90V470Z') +
    line(p[0], 11, 'M0 470C160 460 300 380 420 90'),
}
export type SceneName = keyof typeof scenes
