/*
 * Draws legendary figures, masks and emblems as SVG strings around the origin, reaching roughly
 * 200 units each way, with y pointing down. An entry asks the sketch for its gradients and joins
 * its shapes into one string, where later shapes paint over earlier ones, so the order of the
 * terms is the order of depth. Symmetric parts are mostly given as their right half and mirrored
 * by whole or s.both. The entries know nothing of the page: the caller moves and scales the
 * result.
 */
import { GEMS, gold, type Motif, SUITS } from './classics'
import { disc, fill, INK, inked, line, moved, oval, type Sketch, star, turned, whole } from './sketch'

/**
 * The right horn, with its tip at 160 -242; viking mirrors it for the left one. Its base, from 66
 * -96 to 92 -64, lies inside the helmet dome, which has to be painted later to hide the joint.
 */
const HORN =
  'M66-96C110-116 150-130 166-172C178-202 172-226 160-242C204-226 224-180 210-138C194-92 140-62 92-64Z'

/** A stern right eye; the left one is its mirror image. */
const sternEye = (s: Sketch, colour: string, lid: string) =>
  fill(INK, 'M18 14C32-20 70-32 102-24C96 10 56 32 18 14Z') +
  fill(s.down('#fff', colour), 'M30 8C42-14 70-23 92-18C84 5 56 20 30 8Z') +
  oval('#000', 64, -4, 7, 13) +
  fill(lid, 'M12 6C26-30 70-48 116-40C78-34 42-20 12 6Z')

/**
 * Takes the right half of the outline, from 0 34 down to a lock at 24 204 and back to the middle
 * at 0 192, which leaves a small notch at the chin. The caller decides the depth: zeus paints it
 * over the face, viking paints the face over it.
 */
const beard = (s: Sketch, light: string, dark: string) =>
  fill(
    s.down(light, dark),
    whole('M0 34C40 10 66 34 96-10C112 40 124 80 104 116C100 140 78 150 70 172C50 176 34 190 24 204L0 192'),
  )

/**
 * Shared by the three dragon entries. The 13-pointed frill comes first and lies behind everything
 * else; it has its own stroke because it stands outside the inked group. Horns and whiskers get
 * their outline from stroking the same path twice, wide in INK and then narrower in colour: 32
 * under 16 leaves 8 units of ink on either side of a horn, 20 under 9 leaves 5.5 on a whisker.
 * Both strokes need the same path, so change them together. The dark colour also serves as the
 * eyelid.
 */
function dragon(s: Sketch, light: string, main: string, dark: string) {
  const scales = s.ball(light, `${main} 50`, dark)
  return (
    fill(s.down('#ffd23c', '#e8600c'), star(13, 206, 136, 14), ` stroke="${INK}" stroke-width="9"`) +
    s.both(
      line(INK, 32, 'M52-104C60-160 104-176 112-216M84-152C108-152 128-164 142-184') +
        line('#ffe9a0', 16, 'M52-104C60-160 104-176 112-216M84-152C108-152 128-164 142-184'),
    ) +
    inked(
      fill(scales, whole('M0-124C64-134 120-96 124-40C140-10 110 14 96 34C118 70 96 118 60 128L0 132')) +
        fill(
          '#fff3d0',
          'M-84 104L-70 144-54 108ZM84 104L70 144 54 108ZM-34 118L-24 142-12 120ZM34 118L24 142 12 120Z',
        ) +
        fill(s.down('#ffcf5a', '#d8480c'), whole('M0 8C40-4 90 30 86 68C84 96 40 92 0 92')),
    ) +
    s.both(
      sternEye(s, '#ffe14a', dark) +
        oval(INK, 38, 48, 13, 9) +
        line(INK, 20, 'M80 60C130 60 150 110 196 84') +
        line('#ffd23c', 9, 'M80 60C130 60 150 110 196 84'),
    ) +
    fill('#ffd23c', 'M0-110L16-74 0-40-16-74Z')
  )
}

/**
 * The keys are the names a cover plan uses. satisfies gives the parameter s its type in the
 * entries, so they need no annotation; the cast after it widens the object so that it can be
 * indexed with any string.
 */
export const legends = {
  // The headdress outline turns in from 82 176 to 70 90, so below y 90 the cloth is two side
  // panels, with the chin and the long beard between them. Stripes follow the cloth and have to
  // come after it. The gold ornament on the forehead is painted after the face, and its red disc
  // after that.
  pharaoh: (s) => {
    // Used for the stripes and for the beard, so both keep the same colours.
    const blue = s.down('#2a8cff', '#0b2a9a')
    return (
      inked(
        fill(gold(s), whole('M0-176C96-176 150-120 158-30C164 40 190 110 172 176L82 176L70 90L0 90')) +
          s.both(
            fill(
              blue,
              'M60-164L84-154C120-110 128-50 136 0L112 0C104-60 92-120 60-164ZM128-112L146-82C156-40 164 40 180 110L160 90C150 40 142-40 128-112ZM88 60L152 34 158 62 86 90ZM84 118L166 88 174 118 84 148Z',
            ),
          ) +
          fill(
            s.down('#ffe9a0', '#e8a02c 60', '#b06a10'),
            whole('M0-104C64-104 90-60 86 4C82 62 40 118 0 120'),
          ) +
          fill(blue, 'M-20 112H20L14 196H-14Z'),
        7,
      ) +
      s.both(
        fill(INK, 'M14-4C30-30 56-30 72-10L100-16 74 2C56 16 30 14 14-4Z') +
          fill('#fff', 'M24-5C36-20 52-20 62-8C50 6 34 4 24-5Z') +
          disc('#0b3a9a', 44, -8, 9) +
          line('#0b2a9a', 9, 'M14-34C36-54 60-52 80-36'),
      ) +
      line('#9a5a10', 6, 'M-10 40C-4 48 4 48 10 40') +
      fill('#a8480c', 'M-30 70C-14 60-6 64 0 66C6 64 14 60 30 70C14 90-14 90-30 70Z') +
      inked(
        fill(gold(s), 'M0-196C34-196 30-150 14-130C22-110 12-96 0-96S-22-110-14-130C-30-150-34-196 0-196Z'),
        7,
      ) +
      disc('#e5122e', 0, -164, 9)
    )
  },

  // The lightning bolt comes first and its lower tip, at 60 60, ends up behind the face, so what
  // shows is the part beyond the hair. It is outside the inked groups and therefore carries its
  // own stroke. The moustache follows the beard and the mouth follows the moustache; the wreath
  // comes last, to lie on the hair.
  zeus: (s) => {
    const hair = s.down('#fff', '#b8c8e6')
    return (
      fill(gold(s), 'M130-210L70-70H120L60 60 190-110H138L180-210Z', ` stroke="${INK}" stroke-width="8"`) +
      inked(
        fill(hair, whole('M0-166C60-190 120-160 134-110C168-90 166-40 150-10C170 30 150 70 130 80L0 90')) +
          fill(
            s.ball('#ffdcb8', '#e8a878 60', '#a8623c'),
            whole('M0-110C70-110 96-60 92 10C88 80 40 120 0 120'),
          ) +
          beard(s, '#fff', '#a8bbe0'),
      ) +
      s.both(
        sternEye(s, '#4ac8ff', '#dfe8f8') +
          line('#a8bbe0', 7, 'M70 60C80 100 70 130 50 156M40 80C48 120 40 150 24 172'),
      ) +
      fill('#c88458', 'M-14 10L-18 44H18L14 10Z') +
      fill('#fff', whole('M0 48C30 40 60 60 84 44C70 84 30 84 0 66')) +
      fill('#9a3a30', 'M-20 76Q0 70 20 76Q0 92-20 76') +
      inked(
        s.both(
          fill(
            gold(s),
            'M0-112C50-116 90-100 112-66L100-58C76-88 40-98 0-96ZM40-122L58-150 66-116ZM76-110L104-130 98-92Z',
          ),
        ),
        6,
      )
    )
  },

  // The face starts with a straight edge at y -60, which the helmet hides: the dome reaches down
  // to -42 and the gold band covers -64 to -34. The rivets sit at -49, the middle of that band, so
  // they have to move with it. The nose guard is part of the band's path and reaches down to y 30.
  viking: (s) => {
    const steel = s.across('#5a6a84', '#e8f0fa 40', '#8a9ab4 60', '#3c4860')
    return (
      inked(
        s.both(fill(s.down('#fffbe6', '#c9a46a'), HORN)) +
          beard(s, '#ff9a3c', '#a83c0c') +
          fill(s.ball('#ffd8b0', '#e8a070 60', '#a8603a'), whole('M0-60L90-60C100 10 70 60 0 60')) +
          fill(steel, whole('M0-160C80-156 120-110 122-42L0-42')) +
          fill(gold(s), 'M-126-64H126V-34H22L12 30H-12L-22-34H-126ZM-14-164H14V-60H-14Z'),
      ) +
      s.both(
        sternEye(s, '#5ad0ff', '#a83c0c') +
          disc('#a85a00', 100, -49, 6) +
          disc('#a85a00', 56, -49, 6) +
          line('#a83c0c', 7, 'M60 60C72 100 64 130 46 156'),
      ) +
      fill('#ffb060', whole('M0 44C30 34 60 54 90 40C70 82 30 82 0 66'))
    )
  },

  // The red crest lies behind the helmet. The dark openings are two separate paths, the second
  // being the first with the sign of each x turned, so an edit to one needs the same edit in the
  // other. The yellow glints are painted after them to show inside. The white highlight is left
  // unmirrored, as light from one side.
  spartan: (s) =>
    inked(
      fill(s.down('#ff5a4a', '#8a0418'), whole('M0-206C110-206 176-120 172 10L130 0C120-80 90-130 0-130')) +
        fill(
          s.across('#8a4a0c', '#ffe9a0 35', '#d8901c 60', '#7a3a08'),
          whole('M0-150C90-150 128-90 126-10C126 60 120 120 90 170L30 150L22 20L0 20'),
        ) +
        fill('#140a0c', 'M22 20C50-20 90-24 104-4C100 24 60 40 30 40L30 120 14 90V34Z') +
        fill('#140a0c', 'M-22 20C-50-20-90-24-104-4C-100 24-60 40-30 40L-30 120-14 90V34Z'),
    ) +
    s.both(line('#ffe14a', 9, 'M50 12L82 2')) +
    line('#fff', 8, 'M-96-70C-80-110-50-126-20-130', ' opacity=".7"'),

  // One upright sword is tilted by 48 and mirrored, which makes the crossed pair; the shift by 20
  // lowers their crossing, and the skull painted next covers it. The hat comes after the eyes and
  // teeth as an inked group of its own, followed by its gold trim and a spade at 0.36 of its usual
  // size.
  skull: (s) => {
    const bone = s.ball('#fff', '#eadfc4 55', '#a88a60')
    return (
      inked(
        moved(
          0,
          20,
          1,
          s.both(
            turned(
              48,
              fill(s.down('#f4f8ff', '#8a98b4'), 'M-12-190L0-216 12-190V100H-12Z') +
                fill(gold(s), 'M-44 100H44V118H-44ZM-10 118H10V166H-10Z'),
            ),
          ),
        ) + fill(bone, whole('M0-120C90-120 130-60 118 10C114 50 84 50 74 70L70 130L0 138')),
      ) +
      s.both(fill('#1a0c12', 'M22-4C40-34 84-30 92-2C92 34 44 48 26 28Z') + disc('#ff5a2a', 58, 6, 8)) +
      fill('#1a0c12', 'M0 36L18 64 0 58-18 64Z') +
      line('#7a5c3a', 6, 'M-40 92V130M-14 94V134M14 94V134M40 92V130') +
      inked(
        fill(
          s.down('#4a4a6a', '#14121f'),
          'M-196-70C-120-90-110-190 0-190S120-90 196-70C130-30 70-56 0-56S-130-30-196-70Z',
        ),
      ) +
      line('#ffcf33', 9, 'M-186-72C-130-44-70-70 0-70S130-44 186-72') +
      moved(0, -122, 0.36, fill('#f4ead0', SUITS.spade))
    )
  },

  // The gold horns come before the helmet, which covers their lower middle: at x 0 they span -166
  // to -110 and the helmet starts at -150. The red face mask in turn covers the helmet's lower
  // edge at y 20. The dark mouth has to come before the teeth, which are drawn inside it.
  samurai: (s) => {
    const lacquer = s.down('#ff4a3a', '#7a0418')
    return (
      inked(
        fill(
          gold(s),
          'M0-110C-70-120-130-160-140-226C-100-186-50-166 0-166S100-186 140-226C130-160 70-120 0-110Z',
        ) +
          fill(
            s.down('#3a4a7a', '#10142e'),
            whole('M0-150C90-150 130-100 136-40L190 30L150 70L110 20L0 20'),
          ) +
          fill(lacquer, whole('M0-30L100-30C104 50 80 120 40 150L0 156')) +
          disc(gold(s), 0, -96, 26),
      ) +
      s.both(
        fill('#140a0c', 'M16 10C40-14 70-16 92-6C84 22 46 30 16 10Z') +
          line('#ffe14a', 8, 'M42 8L74 0') +
          line('#7a0418', 7, 'M30 50C50 56 66 48 82 32') +
          line('#ffcf33', 7, 'M60-50L166 26'),
      ) +
      fill('#140a0c', 'M-50 84C-20 70 20 70 50 84C40 120-40 120-50 84Z') +
      fill('#fff', 'M-42 84L-30 106-20 80ZM42 84L30 106 20 80ZM-14 78H14V88H-14Z') +
      fill('#7a0418', 'M-16 20L-20 56H20L16 20Z')
    )
  },

  // The side points of the hat mirror each other but differ in colour, so they are written out as
  // two paths instead of going through s.both. The gold discs sit at the tips, at 0 -226 and near
  // 196 -30 on either side, and have to follow if a tip moves. The band, from about -84 to -50,
  // hides both the lower edge of the hat and the flat top of the face at -70.
  joker: (s) => {
    return (
      inked(
        fill(s.down('#ff4a6a', '#9a0430'), 'M-90-60C-110-150-190-130-196-30C-200-170-70-220 0-110Z') +
          fill(s.down('#3ad08a', '#04603a'), 'M90-60C110-150 190-130 196-30C200-170 70-220 0-110Z') +
          fill(s.down('#b06aff', '#4a0a9a'), 'M-80-60C-70-160-30-190 0-226C30-190 70-160 80-60Z') +
          fill(s.ball('#fff', '#fbe8e0 60', '#d8a8b0'), whole('M0-70L104-70C118 20 90 130 0 146')) +
          fill(gold(s), 'M-116-84C-40-60 40-60 116-84V-50C40-28-40-28-116-50Z') +
          disc(gold(s), 0, -226, 20) +
          disc(gold(s), -190, -24, 20) +
          disc(gold(s), 190, -24, 20),
      ) +
      s.both(
        fill('#3a0a7a', 'M54-26L66 4 54 40 42 4Z') +
          oval('#fff', 54, 4, 19, 15) +
          disc('#16a06a', 54, 4, 10) +
          disc('#000', 54, 4, 5) +
          line(INK, 7, 'M22-14C40-40 74-36 88-20') +
          disc('#ff8aa0', 74, 52, 15, ' opacity=".7"'),
      ) +
      fill('#c00a2c', 'M-70 62C-30 86 30 86 70 62C60 126-60 126-70 62Z') +
      fill('#fff', 'M-58 72C-30 90 30 90 58 72C40 104-40 104-58 72Z') +
      disc('#e5122e', 0, 44, 17)
    )
  },

  // The hat leans, with its tip at 70 -210, so it is drawn as a full outline without mirroring.
  // The bottle has its own coordinates and is then placed at y 120 with scale 0.62: its cork, from
  // -94 to -66, lands at about 62 to 79 and overlaps the brim. The liquid is painted over the
  // opaque glass, and the bubbles over the liquid.
  witch: (s) =>
    inked(
      fill(
        s.down('#5a3a9a', '#1a0a3a'),
        'M-176 30C-110 0-80-10-70-40C-50-110-10-180 70-210C60-170 40-150 52-110C60-70 66-40 76-20C100-10 130 0 176 26C120 90-120 96-176 30Z',
      ) +
        fill(s.down('#ff8a2a', '#c03a0a'), 'M-82-12C-30 20 40 20 80-10L84 16C40 50-40 50-94 18Z') +
        fill(gold(s), 'M-26 0H26V44H-26Z'),
    ) +
    fill('#1a0a3a', 'M-12 12H12V32H-12Z') +
    moved(
      0,
      120,
      0.62,
      inked(
        fill('#d8f4ff', 'M-24-70H24V-20C90 10 80 100 0 100S-90 10-24-20Z') +
          fill('#9a5a24', 'M-20-94H20V-66H-20Z'),
      ) +
        fill(s.down('#a0ff5a', '#1a9a3a'), 'M-58 26H58C64 70 30 90 0 90S-64 70-58 26Z') +
        disc('#eaffc0', -16, 52, 10) +
        disc('#eaffc0', 18, 66, 7),
    ) +
    fill('#ffe98a', star(4, 24, 6, 0, 130, -110) + star(4, 16, 4, 0, -120, -90)),

  // The side ribs have to come before the middle one. The right one spans x 8 to 168 and the
  // middle one reaches 82, so the middle covers their overlap and looks nearest. Eyes, nose and
  // mouth are parts of a single path, so one fill and one stroke serve them together.
  pumpkin: (s) => {
    const rib = s.ball('#ffc05a', '#f77a12 50', '#a83404')
    return (
      inked(
        fill('#3f7a1c', 'M-16-100C-20-140 0-170 44-176L52-150C24-146 20-130 22-100Z') +
          oval(rib, -88, 20, 80, 112) +
          oval(rib, 88, 20, 80, 112) +
          oval(rib, 0, 20, 82, 124),
      ) +
      fill(
        s.glow('#fff3a0', '#ffb01c'),
        'M-96-20L-34 6-92 26ZM96-20L34 6 92 26ZM0 24L14 48H-14ZM-118 58L-76 70-60 60-40 80-16 68 0 86 16 68 40 80 60 60 76 70 118 58C100 130-100 130-118 58Z',
        ` stroke="${INK}" stroke-width="7"`,
      )
    )
  },

  // The feathers come first, so that the gold frame hides their lower ends. The jade plate lies 30
  // units inside the frame, from 134 to 104 at the sides, and the jewels at x 119 stand in the
  // middle of that rim: with a radius of 10 they leave 5 units of gold on either side.
  aztec: (s) => {
    const jade = s.down('#6affd0', '#0a9a8a 50', '#045a5a')
    return (
      inked(
        s.both(
          fill(s.down('#ff6a3a', '#a00c2a'), 'M0-90L10-226 50-206 46-100ZM88-110L150-206 176-170 120-70Z') +
            fill(s.down('#5ae08a', '#0a6a3a'), 'M46-100L78-222 116-200 92-96ZM120-60L200-120 208-76 126-30Z'),
        ) +
          fill(gold(s), 'M-134-100H134V110L96 160H-96L-134 110Z') +
          fill(jade, 'M-104-66H104V96L78 132H-78L-104 96Z'),
      ) +
      s.both(
        fill(INK, 'M18-30H84V12H30Z') +
          fill('#ffe14a', 'M36-20H74V4H44Z') +
          disc('#c00a2c', 56, -8, 9) +
          disc('#e5122e', 119, 0, 10) +
          disc('#1a8cff', 119, 50, 10),
      ) +
      fill(gold(s), 'M-18-30H18L28 40H-28Z') +
      fill(INK, 'M-64 62H64V106H-64Z') +
      fill(
        '#fff',
        'M-56 62H-34V84H-56ZM-24 62H-2V84H-24ZM8 62H30V84H8ZM40 62H58V84H40ZM-40 106H-18V90H-40ZM-10 106H14V90H-10ZM22 106H44V90H22Z',
      ) +
      fill('#e5122e', 'M0-92L16-80 0-68-16-80Z')
    )
  },

  // The dragons differ in scales and eyelids alone; frill, horns, snout, whiskers and yellow eyes
  // are fixed in the function. The call reaches that function and not this entry, since object
  // keys are not in scope as names.
  dragon: (s) => dragon(s, '#ffb04a', '#e8201c', '#7a0418'),
  jade_dragon: (s) => dragon(s, '#c8ff8a', '#12a85a', '#04523a'),
  night_dragon: (s) => dragon(s, '#9ad0ff', '#3a4af0', '#140a6a'),

  // The ears start at x 120 and the head reaches 134, so painting the head later hides 14 units of
  // each and leaves 26 showing. The red ball, with a radius of 18 around -184, covers the end of
  // the antenna at -176. The faint white streak comes last, so it passes over the left eye as well
  // as the dark screen.
  robot: (s) => {
    // Used for the head and the neck piece.
    const metal = s.down('#eaf4ff', '#7a94bc 60', '#3a4a70')
    return (
      inked(
        line(INK, 12, 'M0-130V-176') +
          disc('#ff3a5a', 0, -184, 18) +
          s.both(fill(s.down('#ffb01c', '#c0580a'), 'M120-40H160V50H120Z')) +
          fill(
            metal,
            'M-104-130H104C126-130 134-118 134-98V76C134 100 120 112 98 112H-98C-120 112-134 100-134 76V-98C-134-118-126-130-104-130Z',
          ) +
          fill(
            '#0c1430',
            'M-92-90H92C104-90 108-82 108-72V4C108 16 102 22 92 22H-92C-102 22-108 16-108 4V-72C-108-82-104-90-92-90Z',
          ) +
          fill(metal, 'M-60 122H60L84 170H-84Z'),
      ) +
      s.both(disc(s.glow('#fff', '#2af0ff 40', '#0a7ad8'), 50, -34, 30)) +
      line('#2af0ff', 9, 'M-50 64H-30L-20 50-4 80 12 46 26 64H50') +
      fill('#fff', 'M-98-84H10L-50 16H-98Z', ' opacity=".12"')
    )
  },

  // The plumes lie behind, then a gold shape, then a smaller pink one over it, so the gold remains
  // as a rim: the outer corners are at 176 and 156. The dots are placed by hand along the upper
  // edge and do not follow if its curve changes. The jewel is a card diamond at 0.3 of its size.
  mask: (s) =>
    inked(
      s.both(
        fill(s.down('#ff6ad0', '#8a0a9a'), 'M20-50C40-150 80-210 130-214C130-150 90-90 50-40Z') +
          fill(s.down('#5ad8ff', '#0a4ac8'), 'M60-50C110-130 150-160 196-150C180-100 130-50 80-30Z'),
      ) +
        fill(gold(s), whole('M0-36C40-80 120-90 176-50C186 20 130 90 70 84C40 80 26 50 0 44')) +
        fill(
          s.ball('#ff9ae0', '#c01a9a 50', '#5a0458'),
          whole('M0-18C40-58 110-66 156-36C160 16 116 66 70 62C44 58 24 30 0 24'),
        ),
    ) +
    s.both(
      fill(INK, 'M34 8C54-22 104-24 126 0C106 34 58 38 34 8Z') +
        disc('#ffe9a0', 132, -28, 6) +
        disc('#ffe9a0', 108, -42, 6) +
        disc('#ffe9a0', 80, -46, 6),
    ) +
    inked(moved(0, -40, 0.3, fill(s.down(...GEMS.sapphire), SUITS.diamond)), 20),

  // Two copies of the same sword, tilted by 40 to either side, cross behind the shield, which has
  // to come after them. They are written out separately, so edit both. The red field is the gold
  // shape drawn smaller, ending at y 134 instead of 166, and that difference is the visible rim.
  shield: (s) =>
    inked(
      turned(
        -40,
        fill(s.down('#fff', '#8a9ab4'), 'M-14-200L0-228 14-200V60H-14Z') +
          fill(gold(s), 'M-50 60H50V82H-50ZM-11 82H11V150H-11Z'),
      ) +
        turned(
          40,
          fill(s.down('#fff', '#8a9ab4'), 'M-14-200L0-228 14-200V60H-14Z') +
            fill(gold(s), 'M-50 60H50V82H-50ZM-11 82H11V150H-11Z'),
        ) +
        fill(gold(s), whole('M0-112C40-90 90-90 122-104C134 20 90 120 0 166')) +
        fill(s.ball('#ff8a7a', '#c8142c 50', '#5a0418'), whole('M0-84C36-66 70-66 98-74C104 20 70 98 0 134')),
    ) + fill('#ffe27a', star(8, 60, 20, 0, 0, 10)),

  // Wings and tail come before the body, which hides where they join: the wings begin at x 16 and
  // the tail at y 20, both inside the body's outline. The crest starts at 0 -120, the top of the
  // body, so the two have to move together.
  phoenix: (s) =>
    inked(
      s.both(
        fill(
          s.down('#ffe14a', '#f7640c 50', '#b80c2a'),
          'M16-20C50-110 120-170 210-190C204-150 196-130 176-112C196-112 200-100 196-92C184-70 166-62 150-58C166-54 166-44 158-34C136-14 116-12 100-12C112 0 108 10 98 18C70 34 40 40 16 50Z',
        ),
      ) +
        fill(
          s.down('#ff9a1c', '#b80c2a'),
          whole('M0 20C40 40 60 110 50 170C40 150 30 140 24 150C24 180 12 200 0 214'),
        ) +
        fill(s.ball('#fff3a0', '#ffa01c 50', '#e0400c'), whole('M0-120C40-120 50-80 40-50C60 0 40 70 0 90')),
    ) +
    fill('#ffe14a', 'M0-120L-20-176-4-140 0-190 4-140 20-176Z') +
    s.both(disc('#140a0c', 17, -74, 7)) +
    fill('#a8480c', 'M-12-62H12L0-34Z') +
    s.both(line('#ffe9a0', 6, 'M40-20C80-70 130-110 180-140M40 10C80-20 110-40 140-50', ' opacity=".7"')),
} satisfies Record<string, Motif> as Record<string, Motif>
