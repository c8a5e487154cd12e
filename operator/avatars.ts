// Draws sixteen faces from a few parts. All coordinates are on a square of 96.

const GROUNDS = [
  ['#2fe0a0', '#0f8f7c'],
  ['#ffd479', '#e08a3c'],
  ['#8fb6ff', '#4461c9'],
  ['#ff9fb2', '#c5487c'],
  ['#b9a2ff', '#6a4bc4'],
  ['#7fe3f0', '#2b85a8'],
]
const SKINS = ['#f6cfae', '#e3ab7f', '#c48455', '#8f5836']
const HAIRS = ['#2b2230', '#5a3825', '#a8642c', '#e8c27a', '#41506b']
const SHIRTS = ['#1d262f', '#f4f6f8', '#45c698', '#f78b3c', '#5b6ee1']

/** Hairstyles: the part behind the head and the part over it. */
const STYLES: [behind: string, over: string][] = [
  ['', 'M28 42c-1-16 8-25 21-25s21 9 19 25c-3-9-8-12-15-12-9 0-19 1-25 12Z'],
  ['', 'M28 40c-2-13 5-24 18-24 5-4 20 0 21 12 2 4 2 8 1 12-3-6-6-9-8-9-11 3-23 0-27 1-2 1-4 4-5 8Z'],
  [
    'M25 45c-2-20 9-31 23-31s25 11 23 31c-1 9 1 16 4 22H21c3-6 5-13 4-22Z',
    'M29 42c1-13 8-20 19-20s18 7 19 20c-10-1-17-5-21-12-3 6-9 11-17 12Z',
  ],
  [
    'M48 7a9 9 0 1 1 0 18 9 9 0 0 1 0-18Z',
    'M28 43c-1-16 8-24 20-24s21 8 20 24c-4-10-11-14-20-14s-16 4-20 14Z',
  ],
  [
    'M48 12c15 0 27 9 26 25 4 8-1 17-7 18H29c-6-1-11-10-7-18-1-16 11-25 26-25Z',
    'M30 38c3-9 9-13 18-13s15 4 18 13c-7-5-29-5-36 0Z',
  ],
]

/**
 * The lenses share their centres with the eyes, 40 and 56 across at height 45, and their white is
 * mostly transparent so that the eyes show through. If the eyes move, these circles have to move
 * too.
 */
const GLASSES =
  '<g fill="#ffffff40" stroke="#26303a" stroke-width="2"><circle cx="40" cy="45" r="6"/><circle cx="56" cy="45" r="6"/><path d="M46 44q2-2 4 0" fill="none"/></g>'
/**
 * HAIR is a placeholder for the hair colour. The beard lies over the ordinary mouth, so it brings
 * a white one of its own.
 */
const BEARD =
  '<path d="M31 47c0 14 7 20 17 20s17-6 17-20c-3 6-8 8-17 8s-14-2-17-8Z" fill="HAIR"/><path d="M43 58q5 3 10 0" stroke="#fff" stroke-width="2"/>'
const CAP =
  '<path d="M28 38c-1-14 7-23 20-23s21 9 20 23Z" fill="SHIRT"/><path d="M46 38h27q3-6-5-7l-22 1Z" fill="SHIRT"/><path d="M28 38h40" stroke="#0000002e" stroke-width="2"/>'
const BLUSH = '<g fill="#ff6a6a40"><circle cx="36" cy="52" r="3.5"/><circle cx="60" cy="52" r="3.5"/></g>'
/**
 * Entries count by position, so the two empty ones leave some faces plain: number 4 gives 12 % 7 =
 * 5 and number 7 gives 21 % 7 = 0.
 */
const EXTRAS = ['', GLASSES, BLUSH, BEARD, CAP, '', GLASSES + BLUSH]

export function drawAvatar(number: number) {
  // Each step used below shares no factor with the length of its list, so successive numbers reach
  // every part before one repeats. Number 3 takes skin 9 % 4 = 1 and hair 6 % 5 = 1. The number
  // must be whole and not negative, or the index misses the list and undefined comes back despite
  // the type.
  const of = <T>(parts: T[], step: number) => parts[(number * step) % parts.length]!
  const [light, dark] = of(GROUNDS, 1) as [string, string]
  const [skin, hair, shirt] = [of(SKINS, 3), of(HAIRS, 2), of(SHIRTS, 3)]
  const [behind, over] = of(STYLES, 1)
  const extra = of(EXTRAS, 3).replaceAll('HAIR', hair).replaceAll('SHIRT', shirt)
  // Later shapes cover earlier ones, so the order matters: back hair, shirt, neck, head, front
  // hair, eyes, mouth and then the extra.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" fill="none" stroke-linecap="round">
<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>
<path d="M0 0h96v96H0Z" fill="url(#g)"/><path d="${behind}" fill="${hair}"/>
<path d="M14 96c1-17 13-24 27-25h14c14 1 26 8 27 25Z" fill="${shirt}"/>
<path d="M40 58h16v13q-8 9-16 0Z" fill="${skin}"/><path d="M40 64q8 7 16 0v4q-8 6-16 0Z" fill="#00000024"/>
<rect x="30" y="24" width="36" height="41" rx="18" fill="${skin}"/><g fill="${skin}"><circle cx="30" cy="46" r="4"/><circle cx="66" cy="46" r="4"/></g>
<path d="${over}" fill="${hair}"/>
<g fill="#26222b"><circle cx="40" cy="45" r="2.4"/><circle cx="56" cy="45" r="2.4"/></g>
<path d="M42 55q6 5 12 0" stroke="#26222b" stroke-width="2.2"/>${extra}</svg>`
}

/**
 * The index starts at 0 but the names at 1, so the list ends with 16.svg.
 */
export const avatars = Array.from({ length: 16 }, (_, i) => `/operator/avatars/${i + 1}.svg`)
