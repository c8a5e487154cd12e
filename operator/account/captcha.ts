import { randomUUID } from 'node:crypto'
import { type Call, Refusal } from '../core'
import { drawPuzzle, WIDTH } from './puzzle'

const TRIES = 3
/** The slider moves in steps of 3 points. */
const TOLERANCE = 5

const puzzles = new Map<string, { account: string; left: number; solved: boolean }>()
const tries = new Map<string, number>()

export function makePuzzle({ body }: Pick<Call, 'body'>) {
  const { left, background, piece } = drawPuzzle()
  const captchaId = randomUUID()
  puzzles.set(captchaId, { account: String(body.account), left, solved: false })
  return { captchaId, image1: background, image2: piece }
}

/** Where the piece of the last puzzle belongs, in a picture that is 303 wide. */
export const lastGap = () => [...puzzles.values()].at(-1)?.left ?? null

/** A wrong try ends the puzzle: the next one is another. */
export function solvePuzzle({ captchaId, x, width }: Record<string, any>) {
  const puzzle = puzzles.get(captchaId)
  if (!puzzle || !(Math.abs((x / width) * WIDTH - puzzle.left) <= TOLERANCE)) {
    puzzles.delete(captchaId)
    throw new Refusal(10010537, 'Verification failed, please try again')
  }
  puzzle.solved = true
}

/** After a few tries for the same account the next one needs a solved puzzle, which counts once. */
export function guard(account: string, { captchaId }: Record<string, any>) {
  const tried = tries.get(account) ?? 0
  if (tried < TRIES) return void tries.set(account, tried + 1)
  // The wallet names only the account that the puzzle was solved for, a phone number without its area.
  const id =
    captchaId ??
    [...puzzles].findLast(([, one]) => one.solved && one.account && account.endsWith(one.account))?.[0]
  const solved = puzzles.get(id)?.solved
  puzzles.delete(id)
  if (!solved) throw new Refusal(10010536, 'Please complete the puzzle')
  tries.set(account, 1)
}

/** A login that went well. */
export const calm = (account: string) => tries.delete(account)

/** The next try needs a solved puzzle. */
export const demandPuzzle = (account: string) => tries.set(account, TRIES)
export const needsPuzzle = (account: string) => (tries.get(account) ?? 0) >= TRIES
