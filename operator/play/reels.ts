import { randomInt } from 'node:crypto'

/** What three equal symbols pay, as a multiple of the bet on their line. The first symbol stands for any other. */
export const PAYS = [200, 50, 25, 15, 10, 6, 4]
/** The lines that can win: which row each one crosses on the three reels. A bet is spread over all lines. */
export const LINES = [
  [1, 1, 1],
  [0, 0, 0],
  [2, 2, 2],
  [0, 1, 2],
  [2, 1, 0],
]
/** How often the other symbols come up, compared with each other. */
const SHARES = [4, 6, 8, 11, 13, 15]
const ALL_SHARES = SHARES.reduce((sum, share) => sum + share)

export function linePay(symbols: number[]) {
  const [first = 0, ...rest] = symbols.filter((symbol) => symbol > 0)
  return rest.every((symbol) => symbol === first) ? PAYS[first]! : 0
}

const chancesWith = (wild: number) => [wild, ...SHARES.map((share) => (share / ALL_SHARES) * (1 - wild))]

/** What a line pays on average, as a share of the bet on it. */
function returnOf(chances: number[]) {
  const wild = chances[0]!
  return chances.reduce(
    (sum, chance, symbol) => sum + PAYS[symbol]! * (symbol ? (chance + wild) ** 3 - wild ** 3 : wild ** 3),
    0,
  )
}

/** How often each symbol comes up. Chosen so that the operator keeps exactly `edge` percent of all bets. */
export function chancesFor(edge: number) {
  let [low, high] = [0, 0.2]
  while (high - low > 1e-12) {
    const wild = (low + high) / 2
    if (returnOf(chancesWith(wild)) < 1 - edge / 100) low = wild
    else high = wild
  }
  return chancesWith(low)
}

const random = () => randomInt(2 ** 32) / 2 ** 32

function draw(chances: number[]) {
  let place = random()
  const symbol = chances.findIndex((chance) => (place -= chance) < 0)
  return symbol < 0 ? chances.length - 1 : symbol
}

/** Plays one round. Returns the symbols on the reels, and the lines that win. */
export function spin(edge: number) {
  const chances = chancesFor(edge)
  const reels = [0, 1, 2].map(() => [0, 1, 2].map(() => draw(chances)))
  const wins = LINES.flatMap((rows, line) => {
    const pay = linePay(rows.map((row, reel) => reels[reel]![row]!))
    return pay ? [{ line, pay }] : []
  })
  return { reels, wins }
}
