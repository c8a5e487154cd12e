/*
 * Draws the banner of a jackpot activity as SVG text. The name of the art picks the two ground
 * colours and the motif, and `banner` lays them over each other with rays, sparks and loose coins.
 * The motifs and coins refer to gradients by id, and these are defined only in `banner`, so the
 * pieces can't be shown by themselves. The random numbers are seeded from the name, which makes a
 * banner look the same at each request.
 */
import { seededRandom } from '../records'

// The picture is on the right of a banner. On the left, the app writes the name, the countdown and the pool.

const GROUNDS: Record<string, [light: string, dark: string]> = {
  trophy: ['#1c8f7a', '#0c2b33'],
  chest: ['#7a4bd0', '#1a1440'],
  crown: ['#c2563a', '#2c1226'],
}

/**
 * The sizes follow from the radius: with 12, the darker edge lies 2 units lower and the inner ring
 * has a radius of 8.4. `tilt` squeezes the width, so 0.6 looks like a coin turned sideways. The
 * fill needs the gradient `gold`.
 */
const coin = (x: number, y: number, r: number, tilt = 1) =>
  `<g transform="translate(${x} ${y}) scale(${tilt} 1)"><circle r="${r}" cy="${r / 6}" fill="#b06a14"/><circle r="${r}" fill="url(#gold)"/><circle r="${r * 0.7}" fill="none" stroke="#b8741c" stroke-width="${r / 9}" opacity=".7"/></g>`

/**
 * Each motif is drawn around the point 0, 0 and moved into place by `banner`. Later shapes cover
 * earlier ones, so their order matters: the coins of the chest come after its lid and before its
 * front, which hides their lower halves.
 */
const MOTIFS: Record<string, string> = {
  trophy: `<g fill="none" stroke="url(#gold)" stroke-width="9" stroke-linecap="round"><path d="M-38-42h-18c0 28 10 38 26 40M38-42h18c0 28-10 38-26 40"/></g>
<path d="M-8 14H8V36H-8Z" fill="#c9822a"/><path d="M-26 34H26L32 50H-32Z" fill="url(#gold)"/><path d="M-40 50H40V62H-40Z" fill="#5c3414"/><path d="M-40 50H40V54H-40Z" fill="#8a5222"/>
<path d="M-42-58H42C42-10 28 20 0 20S-42-10-42-58Z" fill="url(#gold)"/><path d="M-30-50C-30-16-22 0-12 8-22-6-22-30-20-50Z" fill="#fff" opacity=".55"/><path d="M42-58C42-10 28 20 0 20 20 8 26-24 26-58Z" fill="#a85f10" opacity=".28"/><ellipse cy="-58" rx="42" ry="7" fill="#8a4d10"/><ellipse cy="-59" rx="42" ry="6" fill="#ffe9a0"/>
<path d="M0-42l6 12 13 2-9 10 2 13-12-6-12 6 2-13-9-10 13-2Z" fill="#fff6d0"/>`,
  chest: `<path d="M-58 6V-22C-58-50-44-60-28-60H28C44-60 58-50 58-22V6Z" fill="#5a2d10" stroke="url(#gold)" stroke-width="6" stroke-linejoin="round"/><path d="M-38 6V-56M38 6V-56" stroke="#7a4218" stroke-width="10"/>
<path d="M-58 4H58V48Q58 56 50 56H-50Q-58 56-58 48Z" fill="#7a4218"/><path d="M-58 4H58V16H-58Z" fill="#3c1d0a" opacity=".5"/>
${coin(-34, 0, 13)}${coin(-12, -6, 14)}${coin(12, -4, 14)}${coin(34, 0, 13)}${coin(0, -18, 13)}${coin(-24, -14, 11)}${coin(24, -14, 11)}
<path d="M-58 12H58V48Q58 56 50 56H-50Q-58 56-58 48Z" fill="#94531f"/><path d="M-58 12H58V20H-58Z" fill="url(#gold)"/><path d="M-44 12H-32V56H-44ZM32 12H44V56H32Z" fill="url(#gold)"/>
<rect x="-13" y="10" width="26" height="26" rx="6" fill="url(#gold)" stroke="#a8661a" stroke-width="1.5"/><path d="M0 17a4 4 0 0 1 2 7.4V30H-2V24.4A4 4 0 0 1 0 17Z" fill="#5c3414"/>`,
  crown: `<path d="M-54 34L-66-28-32 0 0-50 32 0 66-28 54 34Z" fill="url(#gold)"/><path d="M66-28L54 34H10C34 20 36 6 32 0Z" fill="#a85f10" opacity=".25"/><path d="M-54 34H54V50Q0 60-54 50Z" fill="#e29a30"/><path d="M-54 34H54V39Q0 48-54 39Z" fill="#ffe9a0"/>
<g fill="#fff6d0"><circle cx="-66" cy="-32" r="7"/><circle cy="-55" r="8"/><circle cx="66" cy="-32" r="7"/></g>
<path d="M0 2L9 14 0 28-9 14Z" fill="#ff5a6e"/><path d="M0 2L9 14H-9Z" fill="#ffa0ac"/><circle cx="-32" cy="20" r="6" fill="#45e0b0"/><circle cx="32" cy="20" r="6" fill="#45e0b0"/>`,
}

export function banner(art: string) {
  // An unknown name gets the ground of the trophy, and further down its motif too, so the two
  // still match.
  const [light, dark] = GROUNDS[art] ?? GROUNDS.trophy!
  // Only the length of the name counts: "trophy" gives the seed 102, while "chest" and "crown"
  // both give 85 and share one pattern of sparks.
  const { between } = seededRandom(art.length * 17)
  // Twelve wedges 30 degrees apart make a full circle. They are 320 long, because the farthest
  // corner is about 300 away from their centre at 276, 100.
  const rays = Array.from(
    { length: 12 },
    (_, i) => `<path d="M0 0L-24-320H24Z" transform="rotate(${i * 30 + 8})"/>`,
  ).join('')
  // Each spark takes three numbers from the same generator, for x, y and radius. Another call in
  // between, or a different order, would move the sparks that follow. Starting at 150 keeps them
  // off the far left, where the text stands.
  const sparks = Array.from(
    { length: 16 },
    () => `<circle cx="${between(150, 355)}" cy="${between(6, 212)}" r="${between(4, 16) / 10}"/>`,
  ).join('')
  // The order of the layers matters. `shade` darkens the left side and fades out at 62 % of the
  // width, about 223 of 359. It lies over the ground and the rays to keep the app's text readable,
  // but under the sparks, the motif and the coins, which stay bright. Without a width and height,
  // the picture scales to the space it is given.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 359 218"><defs>
<linearGradient id="gold" x2="0" y2="1"><stop stop-color="#fff0a8"/><stop offset=".45" stop-color="#ffc63d"/><stop offset="1" stop-color="#d9861f"/></linearGradient>
<radialGradient id="ground" cx=".77" cy=".46" r=".85"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></radialGradient>
<radialGradient id="glow"><stop stop-color="#fff3c0" stop-opacity=".55"/><stop offset="1" stop-color="#fff3c0" stop-opacity="0"/></radialGradient>
<linearGradient id="shade"><stop stop-color="${dark}" stop-opacity=".92"/><stop offset=".62" stop-color="${dark}" stop-opacity="0"/></linearGradient></defs>
<path d="M0 0H359V218H0Z" fill="url(#ground)"/><g transform="translate(276 100)"><g fill="#fff" opacity=".06">${rays}</g><circle r="105" fill="url(#glow)"/></g>
<path d="M0 0H359V218H0Z" fill="url(#shade)"/><g fill="#ffe9a0" opacity=".75">${sparks}</g>
<ellipse cx="276" cy="172" rx="66" ry="9" fill="#000" opacity=".28"/>
<g transform="translate(276 106)">${MOTIFS[art] ?? MOTIFS.trophy}</g>${coin(196, 62, 8, 0.7)}${coin(340, 40, 9, 0.8)}${coin(214, 150, 7, 0.9)}${coin(344, 158, 8, 0.6)}</svg>`
}
