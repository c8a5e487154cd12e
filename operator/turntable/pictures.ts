// The icons of the prizes on the wheel, simple enough to be recognised when small.

const GOLD = 'url(#gold)'
/**
 * `GOLD` refers to this gradient by its id, so an SVG that uses `GOLD` or `coin` has to contain
 * these definitions as well.
 */
const DEFS =
  '<defs><linearGradient id="gold" x2="0" y2="1"><stop stop-color="#fff0a8"/><stop offset=".45" stop-color="#ffc63d"/><stop offset="1" stop-color="#d9861f"/></linearGradient></defs>'
/**
 * Draws around the point (x, y). The dark circle sits 1.6 lower and shows as the coin's edge; the
 * ring inside has 0.68 of the radius, so 6.8 for a coin of 10.
 */
const coin = (x: number, y: number, r: number) =>
  `<g transform="translate(${x} ${y})"><circle r="${r}" cy="1.6" fill="#b06a14"/><circle r="${r}" fill="${GOLD}"/><circle r="${r * 0.68}" fill="none" stroke="#b8741c" stroke-width="1.2" opacity=".7"/></g>`
/**
 * The stem end lies near the origin and the leaf points up, so turning it by 45, 135, 225 and 315
 * degrees spreads four leaves around one centre.
 */
const leaf = (turn: number) =>
  `<path d="M0-1C-14-6-12-20-4-18-1-17 0-14 0-14S1-17 4-18C12-20 14-6 0-1Z" transform="rotate(${turn})"/>`

/**
 * Fragments without their own `<svg>`, drawn for a box of 55 by 42, so that `icon` can wrap them
 * and `wheel` can place them in a larger picture. The keys are the `icon` names of the segments in
 * `rewards`.
 */
const ICONS: Record<string, string> = {
  coins: coin(17, 28, 10) + coin(38, 28, 10) + coin(27.5, 15, 11),
  bag: `<path d="M20 11 16 3q11.5 4 23 0L35 11Z" fill="#c9304c"/><path d="M20 11H35C47 19 50 39 40 39H15C5 39 8 19 20 11Z" fill="#ff6b80"/><path d="M35 11C47 19 50 39 40 39H33C41 33 40 19 31 11Z" fill="#a81f44" opacity=".4"/><path d="M18 11H37" stroke="#ffc63d" stroke-width="3.5" stroke-linecap="round"/>${coin(27.5, 26, 8)}`,
  wallet: `<path d="M13 9 38 3q3-.6 3 2.5V12H13Z" fill="#7de8bd"/><rect x="8" y="10" width="39" height="29" rx="5" fill="#20c68b"/><path d="M8 33q0 6 5 6H42q5 0 5-6Z" fill="#0f8f7c" opacity=".5"/><rect x="32" y="19" width="18" height="12" rx="5" fill="#0f8f7c"/>${coin(39, 25, 3.6)}`,
  clover: `<path d="M28 22Q30 33 37 40" fill="none" stroke="#128a5c" stroke-width="3" stroke-linecap="round"/><g fill="#35d99a" transform="translate(27.5 21)">${[45, 135, 225, 315].map(leaf).join('')}</g>`,
  spin: `<path d="M42 17A16 16 0 1 0 43 26" fill="none" stroke="${GOLD}" stroke-width="5" stroke-linecap="round"/><path d="M47 6V20H33Z" fill="${GOLD}"/>${coin(27.5, 21, 7)}`,
  notes: `<g transform="rotate(-8 27 21)"><rect x="6" y="12" width="42" height="24" rx="3" fill="#0f8f7c"/><rect x="6" y="8" width="42" height="24" rx="3" fill="#35d99a"/><rect x="9.5" y="11.5" width="35" height="17" rx="2" fill="none" stroke="#e9fff6" stroke-width="1.2" opacity=".7"/></g>${coin(27, 20, 7)}`,
}

/**
 * An unknown name gets the coins.
 */
export const icon = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 55 42">${DEFS}${ICONS[name] ?? ICONS.coins}</svg>`

/** A picture of the whole wheel, for pages that invite players to it. */
export const wheel = (icons: readonly string[]) => {
  // A wedge reaches 43 to either side at a radius of 86, which is 60 degrees, so six icons fill
  // the circle and the first is centred at the top. Scaled by 0.8, an icon is 44 wide, and the
  // shift of -22 centres it. Names have to exist in `ICONS`, as there is no fallback here.
  const segments = icons.map(
    (name, i) =>
      `<g transform="rotate(${i * 60})"><path d="M0 0-43-74.5A86 86 0 0 1 43-74.5Z" fill="${i % 2 ? '#8a4be0' : '#6a2fc0'}"/><g transform="translate(-22 -74) scale(.8)">${ICONS[name]}</g></g>`,
  )
  // 18 bulbs, 20 degrees apart, go once around the gold rim, which lies between the radii 87 and
  // 100.
  const bulbs = Array.from(
    { length: 18 },
    (_, i) => `<circle cy="-93" r="3" fill="#fff6d0" transform="rotate(${i * 20})"/>`,
  )
  // The view box puts the origin at the hub, which the rotations above turn around. Later shapes
  // cover earlier ones, so the pointer comes last and its tip at -82 reaches into the top segment.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-104 -108 208 212">${DEFS}
<circle r="100" fill="${GOLD}"/><circle r="87" fill="#3b1a78"/>${segments.join('')}${bulbs.join('')}<circle r="20" fill="${GOLD}"/><circle r="14" fill="#ff5a6e"/><path d="M-11-106H11L0-82Z" fill="#ff5a6e" stroke="#fff6d0" stroke-width="2" stroke-linejoin="round"/></svg>`
}
