/*
 * Draws single objects around the origin as SVG markup, from the back to the front. Symmetrical
 * things are made in two ways: `whole` turns half an outline into one closed path with one
 * gradient, while `both` repeats finished shapes in a mirror, with their shading. Shapes inside
 * `inked` inherit a dark stroke unless they set their own, and details added after it stay without
 * an outline. Gradients are registered on the `Sketch` as the strings are built, so its `defs` are
 * complete only afterwards.
 */
import { gold, type Motif } from './classics'
import { disc, fill, INK, inked, line, moved, oval, shine, star, turned, whole } from './sketch'

/** Pictures of space, sweets, food, seasons and other things. */
export const wonders = {
  // The flame comes first, so that the hull covers its upper end. Its last two stops have the same
  // colour, and it fades out over the last fifth of its height, from y 208 to 236. The half
  // outline for `whole` starts and ends at x 0, where the two sides join, and the light still
  // falls across the full hull from the left.
  rocket: (s) =>
    turned(
      32,
      fill(
        s.down('#fff3a0', '#ff9a1c 40', '#f0300c 80', '#f0300c 100 0'),
        'M-40 96C-50 150-20 180 0 236C20 180 50 150 40 96Z',
      ) +
        inked(
          fill(
            s.down('#ff5a4a', '#a00a2a'),
            'M-52 20C-100 50-104 90-96 132L-40 96ZM52 20C100 50 104 90 96 132L40 96Z',
          ) +
            fill(s.across('#fff', '#e8eefa 55', '#8a9cc4'), whole('M0-196C60-140 76-40 46 100L0 100')) +
            fill(s.across('#ff6a5a', '#b80c2a'), 'M0-196C30-168 46-140 55-108H-55C-46-140-30-168 0-196Z') +
            disc(s.ball('#c8f4ff', '#1a9ae8 60', '#0a3a8a'), 0, -48, 30),
        ) +
        shine(-10, -58, 6, 11, 40),
    ),

  planet: (s) => {
    // Both uses below replace the start of this path, so the arc that is painted is `M-186 52C-120
    // 90 150 0 200-70`. The text they search for must match the beginning of this string, or the
    // replacement does nothing.
    const ring = 'M-200 46C-150 100 150 0 200-70'
    // The ring passes behind and in front of the planet. It is painted in full, the planet covers
    // its middle, and then the front arc is painted again on top. Each time a line of 40 in ink
    // lies under one of 22 in colour, which leaves an outline of 9 on each side.
    return (
      line(INK, 40, 'M-130-6C-230 30-210 70-120 56C0 36 130-20 190-66C230-104 180-100 122-70') +
      line(
        s.across('#ffe27a', '#ff8ac8'),
        22,
        'M-130-6C-230 30-210 70-120 56C0 36 130-20 190-66C230-104 180-100 122-70',
      ) +
      inked(disc(s.ball('#ffd0f4', '#b04af0 45', '#2a0a7a'), 0, 0, 124)) +
      fill('#fff', 'M-104-50C-40-30 40-50 90-84C60-120-60-130-104-50Z', ' opacity=".22"') +
      fill(
        '#2a0a7a',
        'M-122 20C-40 50 60 30 120-20C120 10 112 30 104 44C40 90-40 90-104 66C-112 50-120 40-122 20Z',
        ' opacity=".3"',
      ) +
      line(INK, 40, ring.replace('M-200 46C-150 100', 'M-186 52C-120 90')) +
      line('#ffd08a', 22, ring.replace('M-200 46C-150 100', 'M-186 52C-120 90'))
    )
  },

  // The pair of ear pieces is made inside `inked`, so the mirrored one inherits the outline too.
  // The helmet has a radius of 150 and is painted over them, so that only their outer parts stick
  // out.
  astronaut: (s) =>
    inked(
      fill(s.down('#e8eefa', '#8a9cc4'), 'M-110 110H110L140 190H-140Z') +
        s.both(fill(s.down('#ff9a3a', '#c0480c'), 'M128-40H164V50H128Z')) +
        disc(s.ball('#fff', '#e0e8f6 60', '#8a9cc4'), 0, 0, 150) +
        fill(
          s.slant('#ffe98a', '#ff9a1c 45', '#8a1a6a'),
          'M-70-84H70C110-84 120-50 120 0S100 84 60 84H-60C-100 84-120 50-120 0S-110-84-70-84Z',
        ),
    ) +
    fill('#fff', 'M-90-50C-70-70-40-70-10-70L-70 60C-100 40-110-20-90-50Z', ' opacity=".45"') +
    fill('#fff', star(4, 18, 4, 0, 70, -30) + star(4, 12, 3, 0, 40, 30)),

  // The head is painted after the antennae and hides their lower ends. The eye group holds only
  // the right side: the eye, its highlight and a nostril at x 9, which `both` repeats at -9. The
  // highlights are therefore mirrored as well and don't suggest light from one side.
  alien: (s) =>
    inked(
      line(INK, 14, 'M-40-130C-60-170-50-180-70-200M40-130C60-170 50-180 70-200') +
        disc('#ffe14a', -70, -206, 14) +
        disc('#ffe14a', 70, -206, 14) +
        fill(
          s.ball('#dcff9a', '#4ad03a 50', '#0a6a3a'),
          whole('M0-146C110-146 160-80 140 0C124 70 60 150 0 160'),
        ),
    ) +
    s.both(
      fill(s.down('#0a0a1a', '#3a2a8a'), 'M22 30C14-20 70-60 116-50C124 10 80 56 22 30Z') +
        shine(86, -24, 9, 16, 40, 0.9) +
        oval('#0a6a3a', 9, 68, 4, 7),
    ) +
    line('#0a4a2a', 7, 'M-26 104C-10 116 10 116 26 104'),

  lollipop: (s) => {
    // The arm starts at 0 0, the point that the copies turn around. Its far end is about 119 from
    // there, so it stays inside the sweet with its radius of 128.
    const arm = fill('#fff', 'M0 0C20-50 70-60 110-46C104-76 84-100 60-112C20-104-6-60 0 0Z')
    // Four copies at steps of 72 degrees complete the five arms. The swirl is built around the
    // origin and then moved to 0 -20, the centre of the sweet, so the two positions must stay
    // equal.
    return turned(
      14,
      inked(
        fill('#fff', 'M-9 90H9V226H-9Z') + disc(s.ball('#ffa0d0', '#ff2a8a 50', '#a00458'), 0, -20, 128),
      ) +
        moved(0, -20, 1, s.copies(arm, 'rotate(72)', 'rotate(144)', 'rotate(216)', 'rotate(288)')) +
        shine(-60, -90, 16, 38, 48) +
        inked(
          fill(s.down('#5ad8ff', '#0a6ad8'), 'M0 112L-56 86V142ZM0 112L56 86V142Z') +
            disc('#2a9af0', 0, 112, 14),
          7,
        ),
    )
  },

  // The two wrapper ends are one path and share one gradient, so the right end is lighter than the
  // left. Their inner points at -92 and 92 lie hidden under the sweet. The corners of the white
  // stripes sit close to its edge: -60 -84 is 103 from the middle, with a radius of 104.
  candy: (s) =>
    turned(
      -24,
      inked(
        fill(
          s.across('#ff5aa0', '#ffc0e0'),
          'M-92 0L-190-70C-170-30-170 30-190 70ZM92 0L190-70C170-30 170 30 190 70Z',
        ) + disc(s.ball('#ffe0f0', '#ff4a9a 50', '#a80a5a'), 0, 0, 104),
      ) +
        fill(
          '#fff',
          'M-60-84C-20-60-20 60-62 82C-84 66-98 40-102 10C-72 10-60-40-60-84ZM20-102C50-60 50 60 18 102C40 100 56 92 72 76C100 30 90-50 62-84C50-94 36-100 20-102Z',
          ' opacity=".8"',
        ) +
        shine(-30, -62, 34, 12, -20),
    ),

  // The hole is a dark disc on top of the icing, not a gap, so the background doesn't show through
  // it. Sprinkles of one colour share a path with a separate move for each.
  donut: (s) =>
    inked(
      disc(s.ball('#ffd89a', '#d8883a 60', '#8a4a14'), 0, 8, 152) +
        fill(
          s.ball('#ffc0e4', '#ff5ab0 55', '#c0147a'),
          'M0-140C90-140 148-70 146 0C144 40 116 30 104 58C90 90 70 74 44 104C20 130-4 106-34 118C-70 130-76 90-104 74C-140 54-128 20-146 0C-150-80-80-140 0-140Z',
        ) +
        disc('#6a2a10', 0, -4, 46),
    ) +
    line('#ffe14a', 11, 'M-80-70L-66-90M70-96L90-84M100 10L96 34M-50 70L-70 60') +
    line('#5ad8ff', 11, 'M-10-104L14-98M-104-10L-90-30M30 76L52 66M96-40L112-30') +
    line('#fff', 11, 'M-40-88L-24-70M60-50L76-60M-84 30L-70 44M0 92L14 80') +
    shine(-70, -86, 12, 30, 50),

  // The icing hangs over the paper case down to about y 58, so the pleats start at 66. The cherry
  // comes last and covers the tip of the icing at 14 -176.
  cupcake: (s) =>
    inked(
      fill(s.across('#ff9a3a', '#ffd23c 50', '#f0740c'), 'M-104 30H104L76 160H-76Z') +
        fill(
          s.ball('#fff', '#ffb8dc 50', '#f05aa0'),
          'M-130 40C-160 0-130-40-96-40C-110-90-60-110-40-104C-40-150 0-164 14-176C20-150 50-140 46-104C90-104 106-70 96-40C136-40 158 0 130 40C90 64-90 64-130 40Z',
        ) +
        disc('#e5122e', 12, -176, 26),
    ) +
    line('#b8480c', 7, 'M-60 66L-46 150M-20 70L-16 154M20 70L16 154M60 66L46 150', ' opacity=".6"') +
    line('#fff', 9, 'M-100-4C-60 20 40 14 84-12M-50-70C-20-54 30-60 54-76', ' opacity=".7"') +
    shine(4, -186, 5, 9, 40),

  // The text for `whole` may use only `M`, `L`, `C`, `Q` and `Z` in capitals with absolute
  // coordinates, as `segments` knows no others. These 8 curves run down the right side and return
  // to x 0, and the mirrored side makes them 16.
  gummy: (s) =>
    inked(
      fill(
        s.ball('#ffd0d0 0 .95', '#ff2a4a 50', '#a0042a'),
        whole(
          'M0-96C20-96 30-104 44-118C70-150 110-120 92-86C110-50 96-20 80 0C120 0 140 20 140 44C136 70 110 70 92 64C96 90 100 100 110 116C130 150 90 176 60 160C40 150 20 140 0 140',
        ),
      ),
    ) +
    s.both(disc('#5a0418', 32, -50, 9)) +
    oval('#ffb0b0', 0, -24, 24, 17) +
    oval('#5a0418', 0, -30, 9, 6) +
    oval('#fff', 0, 60, 46, 54, ' opacity=".25"') +
    shine(-58, -82, 9, 17, 50),

  // The flame is a backdrop and must come before the pepper. It is outside `inked` and brings its
  // own outline of 8, a little thinner than the default of 9 around the pepper.
  chili: (s) =>
    fill(
      s.down('#fff3a0 0 .9', '#ffb01c 40', '#f0300c'),
      'M0-200C30-150 90-130 80-60C110-80 116-100 114-120C170-50 170 90 70 150H-80C-170 90-160-20-110-70C-106-50-98-40-84-34C-100-110-20-130 0-200Z',
      ` stroke="${INK}" stroke-width="8"`,
    ) +
    inked(
      fill(
        s.ball('#ff9a8a', '#e0102c 45', '#7a0218'),
        'M60-70C110-50 100 40 40 90C0 124-60 140-116 130C-60 110-30 70-20 20C-14-30 10-84 60-70Z',
      ) +
        fill(
          s.slant('#a8e84a', '#1d7a1c'),
          'M16-60C30-100 60-96 70-130L94-122C90-90 116-80 100-44C76-60 50-60 16-60Z',
        ),
    ) +
    line('#fff', 9, 'M20-20C10 30-4 60-30 86', ' opacity=".6"'),

  // The layers are painted from the bottom up, so each one covers the upper edge of what lies
  // below it, and the cheese can hang over the meat. Another order would show the hidden edges.
  // The seeds follow outside `inked` to stay without an outline.
  burger: (s) =>
    inked(
      fill(s.down('#e8a04a', '#a8581a'), 'M-140 90H140C140 130 120 146 90 146H-90C-120 146-140 130-140 90Z') +
        fill('#5a2410', 'M-146 50H146C156 50 156 92 146 92H-146C-156 92-156 50-146 50Z') +
        fill('#ffc81c', 'M-150 34H150L90 74 50 44-10 84-60 44Z') +
        fill(
          s.down('#9ae84a', '#2a9a2a'),
          'M-156 10C-130 40-110 20-90 38S-40 24-20 40 30 24 50 40 100 20 120 38 150 30 156 10Z',
        ) +
        fill(s.down('#ffd08a', '#d8802a'), 'M-150 14C-150-80-90-120 0-120S150-80 150 14Z'),
    ) +
    oval('#fff3d0', -60, -60, 13, 7) +
    oval('#fff3d0', 0, -84, 13, 7) +
    oval('#fff3d0', 60, -60, 13, 7) +
    oval('#fff3d0', -20, -40, 13, 7) +
    oval('#fff3d0', 100, -30, 13, 7) +
    oval('#fff3d0', 40, -24, 13, 7),

  // The two balls overlap between y -14 and 50, and the scarf is painted over the join. Their
  // gradients have the same stops, so `Sketch` gives them one id, and each ball is still shaded by
  // its own box.
  snowman: (s) =>
    inked(
      disc(s.ball('#fff', '#e4eefc 60', '#8ab0e0'), 0, 90, 104) +
        disc(s.ball('#fff', '#e4eefc 60', '#8ab0e0'), 0, -34, 84) +
        fill(
          s.down('#e5122e', '#8a0420'),
          'M-84 16C-30 44 30 44 84 16L90 50C76 56 70 58 62 60L76 130 36 134 26 68C-30 72-70 60-92 50Z',
        ) +
        fill(s.down('#4a4a6a', '#14121f'), 'M-58-190H58L64-102H96V-84H-96V-102H-64Z') +
        fill('#e5122e', 'M-63-122H63L64-102H-64Z') +
        fill(s.across('#ffb04a', '#f0640c'), 'M0-40L76-22 0-16Z'),
    ) +
    s.both(disc(INK, 30, -54, 10)) +
    disc(INK, 0, 94, 8) +
    disc(INK, 0, 130, 8) +
    line(INK, 6, 'M-40 2C-20 14 14 14 30 4'),

  // The bow comes first and the box and lid cover its foot. The lid is 20 wider than the box on
  // each side and overlaps it by 4, so no gap appears. The ribbon runs over both and must follow
  // them. The highlight is outside `both` and appears on the right loop only.
  gift: (s) =>
    inked(
      s.both(
        fill(s.ball('#ffe98a', '#f7a81c 60', '#b85c00'), 'M0-80C20-150 110-190 130-140C140-100 70-76 0-74Z'),
      ) +
        fill(s.ball('#ff7a8a', '#d8102c 60', '#7a0420'), 'M-126-10H126V150H-126Z') +
        fill(s.down('#ff6a7a', '#c00a2a'), 'M-146-74H146V-6H-146Z') +
        fill(gold(s), 'M-26-74H26V150H-26Z'),
    ) +
    shine(90, -138, 16, 9, -10) +
    fill('#fff', star(4, 26, 6, 0, -80, 60) + star(4, 18, 5, 0, 84, 100), ' opacity=".8"'),

  // The stem reaches up to y 10, and the cap, painted later, comes down to about 51 in the middle
  // and hides its top.
  mushroom: (s) =>
    inked(
      fill(
        s.across('#fff', '#f4e4c8 50', '#c8a478'),
        'M-54 10H54C50 70 60 110 84 150H-84C-60 110-50 70-54 10Z',
      ) +
        fill(
          s.ball('#ff9a8a', '#e8142c 50', '#8a0424'),
          'M-166 24C-176-90-90-156 0-156S176-90 166 24C100 60-100 60-166 24Z',
        ),
    ) +
    oval('#fff', -70, -50, 32, 38) +
    oval('#fff', 34, -94, 34, 26) +
    oval('#fff', 90, -20, 26, 32) +
    oval('#fff', 0, 4, 24, 17) +
    oval('#fff', -124, 6, 13, 17) +
    s.both(oval(INK, 20, 84, 7, 12)) +
    line(INK, 6, 'M-12 112C-4 120 4 120 12 112'),

  // The head is painted over the collar, which stays visible only below it. The mesh is four lines
  // and their mirror images, with the sign of x reversed, and their ends lie near the edge of the
  // head: -76 -150 is about 83 from its centre, with a radius of 84.
  microphone: (s) =>
    turned(
      28,
      inked(
        fill(s.across('#2a2a3a', '#6a6a8a 40', '#14141f'), 'M-44-20H44L26 200H-26Z') +
          fill(gold(s), 'M-56-44H56V-14H-56Z') +
          disc(s.ball('#fff', '#a8b8d4 50', '#3c4a70'), 0, -116, 84),
      ) +
        line(
          '#3c4a70',
          5,
          'M-76-150L30-40M-84-112L-10-38M-40-188L78-84M0-198L84-124M76-150L-30-40M84-112L10-38M40-188L-78-84M0-198L-84-124',
          ' opacity=".6"',
        ) +
        shine(-30, -156, 14, 24, 48),
    ),

  vault: (s) => {
    // One gradient serves two discs. It is measured against the box of the disc that uses it, so
    // the light falls at the same relative place on both.
    const steel = s.ball('#fff', '#a0b0cc 50', '#3a4868')
    // The bolts sit at 147, halfway between the radii 126 and 168, and seven copies at steps of 45
    // degrees make eight. The knobs are a separate group after the spokes, so that no spoke covers
    // a knob, and the hub hides where the spokes meet. The gold spoke ends at x 1, since a line
    // without width would have no box for a gradient.
    return (
      inked(
        disc(steel, 0, 0, 168) +
          disc('#2a3650', 0, 0, 126) +
          disc(steel, 0, 0, 112) +
          s.copies(
            disc(gold(s), 0, -147, 10),
            ...[45, 90, 135, 180, 225, 270, 315].map((angle) => `rotate(${angle})`),
          ),
      ) +
      s.copies(line(INK, 26, 'M0 0V-88') + line(gold(s), 13, 'M0 0L1-88'), 'rotate(120)', 'rotate(240)') +
      s.copies(disc(gold(s), 0, -88, 17, ` stroke="${INK}" stroke-width="7"`), 'rotate(120)', 'rotate(240)') +
      inked(disc(gold(s), 0, 0, 38))
    )
  },

  // The leaves come first and the head covers where they meet. The eyes, nose and mouth are
  // outside `inked` and set their own outlines. The lines at -32, 0 and 32 and the one at 67
  // divide the mouth, 128 by 38, into two rows of four equal teeth.
  tiki: (s) =>
    inked(
      s.both(
        fill(
          s.down('#7ae84a', '#0a7a3a'),
          'M10-120C30-220 130-230 190-190C150-180 160-160 120-150C80-130 40-130 10-120Z',
        ),
      ) +
        fill(s.across('#6a3214', '#c8803a 45', '#4a200a'), whole('M0-140L96-130C120-40 120 60 90 170L0 176')),
    ) +
    s.both(
      fill(s.down('#ffe98a', '#f7a01c'), 'M14-60L84-90 90-20 26-14Z', ` stroke="${INK}" stroke-width="7"`) +
        disc('#e5122e', 54, -46, 12) +
        line('#5ae0d0', 9, 'M30 96L40 150M60 90L66 144'),
    ) +
    fill('#e5122e', 'M-16-30H16L34 30H-34Z', ` stroke="${INK}" stroke-width="7"`) +
    fill('#fff', 'M-64 48H64V86H-64Z', ` stroke="${INK}" stroke-width="8"`) +
    line(INK, 6, 'M-32 48V86M0 48V86M32 48V86M-64 67H64'),

  cactus: (s) => {
    const green = s.across('#b8f07a', '#2aa84a 45', '#0a5a34')
    // The body is one path with both arms, written out in full because they differ: the right arm
    // joins about 40 higher than the left. The hat covers the top of the body. The face and spines
    // come after the outlined shapes, so no stroke is added around them.
    return (
      inked(
        fill(
          green,
          'M-44 150V70H-60C-110 70-134 40-134-10V-40C-134-70-86-70-86-40V-10C-86 14-76 22-44 22V-110C-44-164 44-164 44-110V-20C76-20 86-28 86-52V-80C86-110 134-110 134-80V-52C134 0 110 30 60 30H44V150Z',
        ) +
          fill(s.down('#f0a04a', '#a0480c'), 'M-86 150H86L66 216H-66Z') +
          fill(
            s.down('#c8803a', '#5a2a0c'),
            'M-130-120C-90-110-70-116-62-130C-60-190-20-200 0-186C20-200 60-190 62-130C70-116 90-110 130-120C110-76-110-76-130-120Z',
          ),
      ) +
      line('#e5122e', 14, 'M-60-122C-20-110 20-110 60-122') +
      s.both(disc(INK, 19, -44, 8)) +
      line(INK, 7, 'M-30-6C-14-18 14-18 30-6') +
      line('#eaffc0', 5, 'M-16 60V76M16 84V100M-10 116V130M112-50V-36M-110-20V-6')
    )
  },

  // `star` puts its six tips at steps of 60 degrees from the top, and the balls use the same
  // angles and the same radius of 186, so change both together. At 60 degrees a ball lands on 161
  // -93. The light disc is 6 smaller than the dark one and 4 lower, which leaves a rim of 10 at
  // the top and 2 at the bottom.
  badge: (s) =>
    turned(
      8,
      inked(
        fill(gold(s), star(6, 186, 104)) +
          [0, 60, 120, 180, 240, 300]
            .map((angle) =>
              disc(
                '#ffe27a',
                Math.round(Math.sin((angle * Math.PI) / 180) * 186),
                Math.round(-Math.cos((angle * Math.PI) / 180) * 186),
                19,
              ),
            )
            .join(''),
      ) +
        disc('#a85a00', 0, 0, 84) +
        disc(s.down('#ffd23c', '#fff0a0'), 0, 4, 78) +
        fill('#a85a00', star(5, 60, 25)) +
        line('#fff', 8, 'M-60-110L-80-60M70-100L100-60', ' opacity=".7"'),
    ),
} satisfies Record<string, Motif> as Record<string, Motif>
