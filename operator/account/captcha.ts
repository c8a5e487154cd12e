import { randomUUID } from 'node:crypto'
import { type Call, Refusal } from '../core'
import { drawPuzzle, WIDTH } from './puzzle'

const TRIES = 3
/** By how many points the piece may miss the gap. The slider moves in steps of 3. */
const TOLERANCE = 5

const puzzles = new Map<string, { account: string; left: number; solved: boolean }>()
const tries = new Map<string, number>()

export function makePuzzle({ body }: Pick<Call, 'body'>) {
  const { left, background, piece } = drawPuzzle()
  const captchaId = randomUUID()
  puzzles.set(captchaId, { account: String(body.account), left, solved: false })
  return { captchaId, image1: background, image2: piece }
}

/** Where the gap of the last puzzle begins, in a picture 303 points wide. For tests. */
export const lastGap = () => [...puzzles.values()].at(-1)?.left ?? null

/** Checks where the player has put the piece. After a mistake he needs a new puzzle. */
export function solvePuzzle({ captchaId, x, width }: Record<string, any>) {
  const puzzle = puzzles.get(captchaId)
  if (!puzzle || !(Math.abs((x / width) * WIDTH - puzzle.left) <= TOLERANCE)) {
    puzzles.delete(captchaId)
    throw new Refusal(10010537, 'Verification failed, please try again')
  }
  puzzle.solved = true
}

/** Allows three logins or codes for an account. The next one needs a solved puzzle, which counts once. */
export function guard(account: string, { captchaId }: Record<string, any>) {
  const tried = tries.get(account) ?? 0
  if (tried < TRIES) return void tries.set(account, tried + 1)
  // The wallet sends no `captchaId`. Then the last puzzle solved for this account counts, even if its phone number
  // lacks the country code.
  const id =
    captchaId ??
    [...puzzles].findLast(([, one]) => one.solved && one.account && account.endsWith(one.account))?.[0]
  const solved = puzzles.get(id)?.solved
  puzzles.delete(id)
  if (!solved) throw new Refusal(10010536, 'Please complete the puzzle')
  tries.set(account, 1)
}

export const resetTries = (account: string) => tries.delete(account)

/** Demands a solved puzzle for the next try with this account. */
export const demandPuzzle = (account: string) => tries.set(account, TRIES)
export const needsPuzzle = (account: string) => (tries.get(account) ?? 0) >= TRIES
