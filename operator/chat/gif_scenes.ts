export interface Scene {
  id: string
  title: string
  /** More words by which the picture can be found. */
  words: string
  ground: [light: string, dark: string]
  /** Draws the picture, 200 × 200, at a moment of its loop from 0 to 1. */
  draw: (moment: number) => string
}

const INK = '#26222b'

const wave = (moment: number, turns = 1) => Math.sin(moment * turns * 2 * Math.PI)
/** Moves up and down like a bouncing ball: from 0 to 1 and back. */
const hop = (moment: number, turns = 1) => Math.abs(Math.sin(moment * turns * Math.PI))
const at = (x: number, y: number, inside: string, { turn = 0, size = 1 } = {}) =>
  `<g transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${turn.toFixed(1)}) scale(${size.toFixed(3)})">${inside}</g>`
const many = (count: number, draw: (i: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')
/** Draws things that fall without end, spread over the picture. */
const falling = (moment: number, count: number, draw: (i: number) => string) =>
  many(count, (i) => {
    // These factors spread the things evenly, without visible rows.
    const x = 12 + ((i * 0.7549) % 1) * 176
    const y = ((moment + i * 0.5698) % 1) * 250 - 25
    return at(x, y, draw(i), { turn: wave(moment + i / count) * 30 })
  })

const eyes = (height = 11, gap = 24) =>
  [-gap, gap].map((x) => `<ellipse cx="${x}" cy="-12" rx="7" ry="${height}" fill="${INK}"/>`).join('')
const closed = [-24, 24]
  .map((x) => `<path d="M${x - 11}-8q11-14 22 0" stroke="${INK}" stroke-width="6"/>`)
  .join('')
const face = (features: string) =>
  `<circle r="62" fill="#ffd23f"/><path d="M-58 21a62 62 0 0 0 116 0 66 66 0 0 1-116 0Z" fill="#f2a92c"/>${features}`
const smile = `<path d="M-26 16q26 30 52 0" stroke="${INK}" stroke-width="6"/>`
const laugh = `<path d="M-34 8h68q-4 38-34 38T-34 8Z" fill="#7a2233"/><path d="M-18 40q18-14 36 0-16 10-36 0Z" fill="#ff7d8b"/>`
const drop = '<path d="M0-12q12 16 0 22-12-6 0-22Z" fill="#5cc8ff"/>'
const coin =
  '<circle r="17" fill="#f5b92f"/><circle r="12" fill="none" stroke="#fff0b8" stroke-width="3"/><path d="M0-6v12" stroke="#fff0b8" stroke-width="4"/>'
const star = '<path d="M0-20 6-6l15 2L10 7l3 15-13-8-13 8 3-15-11-11 15-2Z" fill="#ffe27a"/>'
const heart =
  '<path d="M0 40C-70-2-42-52 0-22 42-52 70-2 0 40Z" fill="#ff4f70"/><path d="M-30-14q3-12 14-13" stroke="#ffffffb0" stroke-width="7"/>'
const dice = (pips: [number, number][]) =>
  `<rect x="-34" y="-34" width="68" height="68" rx="15" fill="#fff"/>${pips.map(([x, y]) => `<circle cx="${x * 17}" cy="${y * 17}" r="7" fill="#e23c52"/>`).join('')}`
const cherry =
  '<circle r="27" fill="#e5283f"/><path d="M-14-8q4-9 12-9" stroke="#ffffffa0" stroke-width="6"/>'
const flame = (size: number, colour: string) =>
  `<path transform="scale(${size})" d="M0 60c-40 0-48-34-30-58 4 12 12 14 14 10C-24-18-6-44 6-62c0 26 34 36 34 76 0 28-16 46-40 46Z" fill="${colour}"/>`

export const SCENES: Scene[] = [
  {
    id: 'kvLaugh1',
    title: 'Laughing out loud',
    words: 'haha lol funny laugh joke',
    ground: ['#7c5cff', '#3d2aa8'],
    draw: (t) =>
      at(100, 104 + wave(t, 4) * 4, face(closed + laugh), { turn: wave(t, 2) * 9 }) +
      [-1, 1].map((side) => at(100 + side * (66 + hop(t, 2) * 12), 92 + hop(t, 2) * 22, drop)).join(''),
  },
  {
    id: 'kvCry2',
    title: 'Tears',
    words: 'sad cry lost lose unlucky no',
    ground: ['#5f7fa8', '#2c3e5c'],
    draw: (t) =>
      at(100, 104, face(eyes(9) + `<path d="M-22 32q22-24 44 0" stroke="${INK}" stroke-width="6"/>`)) +
      [-24, 24].map((x, i) => at(100 + x, 104 + ((t * 2 + i / 2) % 1) * 70, drop)).join(''),
  },
  {
    id: 'kvLove3',
    title: 'A beating heart',
    words: 'love heart thanks thank you kiss',
    ground: ['#ffb3c4', '#e0567c'],
    draw: (t) =>
      at(100, 106, heart, { size: 1.25 + hop(t, 2) ** 3 * 0.25 }) +
      many(5, (i) => at(24 + i * 38, 190 - ((t + i * 0.37) % 1) * 200, heart, { size: 0.18 })),
  },
  {
    id: 'kvCoins4',
    title: 'Raining coins',
    words: 'money rain rich win coins cash',
    ground: ['#2fd19a', '#0c6b58'],
    draw: (t) => falling(t, 16, (i) => at(0, 0, coin, { size: 0.8 + (i % 3) * 0.2 })),
  },
  {
    id: 'kvRocket5',
    title: 'To the moon',
    words: 'rocket moon crash fly up go',
    ground: ['#27336e', '#0d1230'],
    draw: (t) =>
      falling((t * 2) % 1, 14, () => '<path d="M0-9v18" stroke="#ffffff90" stroke-width="3"/>') +
      at(
        100 + wave(t, 3) * 3,
        96 + wave(t) * 8,
        `<g transform="translate(0 46)">${flame(0.5 + hop(t, 6) * 0.2, '#ff9a3c').replace('scale(', 'rotate(180) scale(')}</g>
<path d="M-22 30-40 54l4-34ZM22 30l18 24-4-34Z" fill="#ff5a5f"/><path d="M0-62c30 26 30 62 20 98h-40c-10-36-10-72 20-98Z" fill="#f2f5fa"/>
<path d="M0-62q14 12 20 27h-40q6-15 20-27Z" fill="#ff5a5f"/><circle cy="-8" r="11" fill="#47b5ff" stroke="#9fb2c9" stroke-width="5"/>`,
        { turn: 12 },
      ),
  },
  {
    id: 'kvParty6',
    title: 'Confetti',
    words: 'party congrats congratulations celebrate yes bravo birthday',
    ground: ['#ffcf5c', '#f0782f'],
    draw: (t) =>
      at(100, 108 - hop(t, 2) * 14, face(eyes() + laugh), { turn: wave(t) * 8 }) +
      falling(
        t,
        22,
        (i) =>
          `<rect x="-5" y="-8" width="10" height="16" rx="2" fill="${['#ff4f70', '#5cc8ff', '#7c5cff', '#2fd19a', '#fff'][i % 5]}"/>`,
      ),
  },
  {
    id: 'kvDice7',
    title: 'Rolling dice',
    words: 'dice luck roll good luck play game',
    ground: ['#3fb07f', '#14573f'],
    draw: (t) =>
      at(
        68,
        120 - hop(t, 2) * 44,
        dice([
          [-1, -1],
          [1, 1],
          [0, 0],
          [-1, 1],
          [1, -1],
        ]),
        { turn: t * 360, size: 0.95 },
      ) +
      at(
        138,
        124 - hop(t + 0.25, 2) * 52,
        dice([
          [-1, -1],
          [1, 1],
        ]),
        { turn: -t * 360, size: 0.8 },
      ),
  },
  {
    id: 'kvCherry8',
    title: 'Swinging cherries',
    words: 'cherry fruit slots spin jackpot',
    ground: ['#fff1c9', '#f3b95f'],
    draw: (t) =>
      [-1, 1]
        .map((side) =>
          at(
            100,
            42,
            `<path d="M0 0q${side * 8} 40 ${side * 34} 74" stroke="#3f8f3a" stroke-width="7"/>${at(side * 36, 92, cherry)}`,
            {
              turn: wave(t) * 12 + side * 3,
            },
          ),
        )
        .join('') +
      at(100, 42, '<path d="M0 0q26-26 52-6Q30 16 0 0Z" fill="#55b548"/>', { turn: wave(t) * 6 }),
  },
  {
    id: 'kvFire9',
    title: 'On fire',
    words: 'fire hot streak burning lit',
    ground: ['#4a1f33', '#1c0d1c'],
    draw: (t) =>
      at(
        100,
        108,
        flame(1.15 + hop(t, 4) * 0.1, '#ff5a36') +
          at(0, 20, flame(0.72 + hop(t, 3) * 0.12, '#ff9a3c')) +
          at(0, 36, flame(0.4 + hop(t, 5) * 0.08, '#ffe27a')),
        {
          turn: wave(t, 2) * 3,
        },
      ),
  },
  {
    id: 'kvCool10',
    title: 'Deal with it',
    words: 'cool sunglasses boss easy',
    ground: ['#5ad1e8', '#1f7fa6'],
    draw: (t) => {
      const down = Math.min(1, t * 1.7)
      return at(
        100,
        106,
        face(eyes(9) + smile) +
          at(
            0,
            -12 - (1 - down) * 110,
            `<path d="M-50-12H50v6q-2 22-24 22T2-6h-4q-2 22-24 22t-24-22Z" fill="${INK}"/><path d="M-38-4l12 12M14-4l12 12" stroke="#fff" stroke-width="4"/>`,
          ),
        { turn: down === 1 ? wave(t, 3) * 3 : 0 },
      )
    },
  },
  {
    id: 'kvSleep11',
    title: 'Good night',
    words: 'sleep tired night bye boring zzz',
    ground: ['#39477e', '#151c3d'],
    draw: (t) =>
      at(
        92,
        118,
        face(
          `${[-24, 24].map((x) => `<path d="M${x - 11}-10q11 10 22 0" stroke="${INK}" stroke-width="6"/>`).join('')}<circle cy="24" r="${(7 + hop(t) * 6).toFixed(1)}" fill="${INK}"/>`,
        ),
      ) +
      many(3, (i) => {
        const way = (t + i / 3) % 1
        return at(
          140 + way * 34,
          76 - way * 60,
          '<path d="M-10-10h20l-20 20h20" stroke="#cfe0ff" stroke-width="6"/>',
          { size: 0.5 + way * 0.7 },
        )
      }),
  },
  {
    id: 'kvWow12',
    title: 'Wow',
    words: 'wow shock omg surprised what',
    ground: ['#ff8f70', '#c23f5b'],
    draw: (t) => {
      const open = hop(t)
      const eye = (x: number) =>
        `<circle cx="${x}" cy="-14" r="${(13 + open * 9).toFixed(1)}" fill="#fff"/><circle cx="${x}" cy="-14" r="7" fill="${INK}"/>`
      return at(
        100,
        104,
        face(
          `${eye(-25)}${eye(25)}<ellipse cy="30" rx="13" ry="${(8 + open * 14).toFixed(1)}" fill="#7a2233"/>`,
        ),
        { size: 1 + open * 0.12 },
      )
    },
  },
  {
    id: 'kvTrophy13',
    title: 'Winner',
    words: 'trophy winner champion first win cup',
    ground: ['#5a3fb8', '#291a66'],
    draw: (t) =>
      at(
        100,
        96,
        many(12, (i) => `<path d="M0 0-9-130H9Z" fill="#ffffff1f" transform="rotate(${i * 30 + t * 30})"/>`),
      ) +
      at(
        100,
        100,
        `<path d="M-38-46h-22q0 38 32 42M38-46h22q0 38-32 42" stroke="#f5b92f" stroke-width="9"/><path d="M-40-58h80q0 70-32 78v18h20v18h-56V38h20V20q-32-8-32-78Z" fill="#ffd23f"/><path d="M-24-46q2 34 14 50" stroke="#fff4c2" stroke-width="7"/>`,
        {
          size: 1 + hop(t, 2) * 0.06,
        },
      ),
  },
  {
    id: 'kvClover14',
    title: 'Four leaves',
    words: 'clover luck lucky good luck green',
    ground: ['#d8f7c9', '#6cc26b'],
    draw: (t) =>
      at(
        100,
        100,
        many(
          4,
          (i) =>
            `<path transform="rotate(${i * 90}) scale(.82) translate(0 -43)" d="M0 40C-70-2-42-52 0-22 42-52 70-2 0 40Z" fill="#1f9a56"/><path transform="rotate(${i * 90})" d="M0-12v-28" stroke="#7fe0a4" stroke-width="4"/>`,
        ),
        {
          turn: wave(t) * 28,
          size: 1.3,
        },
      ),
  },
  {
    id: 'kvCoffee15',
    title: 'Coffee first',
    words: 'coffee morning break tea good morning',
    ground: ['#f4d9bd', '#b97a4b'],
    draw: (t) =>
      many(
        3,
        (i) =>
          `<path d="M${74 + i * 24} 78q${(wave(t + i / 3) * 14).toFixed(1)}-16 0-30t0-26" stroke="#ffffffc0" stroke-width="7"/>`,
      ) +
      '<path d="M138 104h16q20 22-18 38" stroke="#fff" stroke-width="11"/><path d="M50 90h94q2 78-47 78T50 90Z" fill="#fff"/><ellipse cx="97" cy="92" rx="42" ry="8" fill="#5b3420"/>',
  },
  {
    id: 'kvStars16',
    title: 'Bonus round',
    words: 'star bonus free spins magic shine',
    ground: ['#3a6be0', '#1c2f7d'],
    draw: (t) =>
      at(100, 102, star, { size: 3 + wave(t, 2) * 0.25, turn: wave(t) * 14 }) +
      many(8, (i) =>
        at(100 + Math.cos((i / 8 + t / 8) * 6.283) * 82, 100 + Math.sin((i / 8 + t / 8) * 6.283) * 82, star, {
          size: 0.35 + hop(t + i / 8, 2) * 0.35,
        }),
      ),
  },
  {
    id: 'kvHi17',
    title: 'Hi there',
    words: 'hi hello hey wave welcome bye',
    ground: ['#9be7c4', '#2c9f8a'],
    draw: (t) =>
      at(86, 112, face(eyes() + smile), { turn: wave(t) * 5 }) +
      at(
        160,
        92,
        '<path d="M0 26V-4M-11 0v-20M-3-4v-26M6-4v-24M14 2v-18M-14 14-24 2" stroke="#f2a92c" stroke-width="9"/><circle cy="10" r="16" fill="#f2a92c"/>',
        {
          turn: wave(t, 2) * 24,
        },
      ),
  },
  {
    id: 'kvThink18',
    title: 'Let me think',
    words: 'think hmm maybe wait question',
    ground: ['#c7b6ff', '#7a5fd0'],
    draw: (t) =>
      at(
        100,
        114,
        face(
          `${[-24, 24].map((x) => `<circle cx="${x}" cy="-12" r="13" fill="#fff"/><circle cx="${(x + wave(t) * 6).toFixed(1)}" cy="-17" r="6" fill="${INK}"/>`).join('')}<path d="M-16 28h30" stroke="${INK}" stroke-width="6"/>`,
        ),
        { turn: wave(t) * 6 },
      ) +
      many(
        3,
        (i) =>
          `<circle cx="${70 + i * 30}" cy="${(28 - hop(t + i / 6, 2) * 12).toFixed(1)}" r="8" fill="#fff"/>`,
      ),
  },
]
