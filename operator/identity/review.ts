import { accountOf } from '../account/accounts'
import type { Player } from '../players'
import { notify } from '../wallet/ledger'
import { dayFrom, yearsSince } from './days'
import type { Level, Papers } from './papers'
import { pictureAt } from './pictures'

const ADULT = 18

export type Outcome = 'passes' | 'fails' | 'waits'

/** How reviews end, and after how many milliseconds. With `null` as outcome, the papers are checked. Set by tests. */
export const reviewSettings = { outcome: null as Outcome | null, after: 8_000 }

/** What is wrong with the papers; `null` if nothing is. */
function faultIn(player: Player, papers: Papers): string | null {
  if (papers.level === 1) {
    if (yearsSince(dayFrom(papers.birthDate)!) < ADULT)
      return `You have to be ${ADULT} or older to play here.`
    return dayFrom(papers.idValidTimeEnd)!.getTime() < Date.now() ? 'Your document has expired.' : null
  }
  const [front, back] = [papers.frontProof, papers.backProof].map((proof) => pictureAt(proof, player)!)
  return front!.equals(back!) ? 'Both pictures show the same side of the document.' : null
}

export function decide(player: Player, level: Level, remark: string | null) {
  Object.assign(accountOf(player).kyc[level]!, { auditStatus: remark ? 2 : 1, remark })
  if (remark) notify(player, `push_kyc_level${level}_failed`, {})
  else if (level === 2) notify(player, 'push_kyc_level2_verified', {})
}

export function startReview(player: Player, level: Level, papers: Papers) {
  const { outcome, after } = reviewSettings
  if (outcome === 'waits') return
  setTimeout(() => {
    // Meanwhile decided by hand, or replaced by newer papers.
    if (accountOf(player).kyc[level] !== papers || papers.auditStatus !== 0) return
    const fault = faultIn(player, papers)
    const remark = outcome === 'fails' ? (fault ?? 'We could not read your document.') : fault
    decide(player, level, outcome === 'passes' ? null : remark)
  }, after).unref()
}
