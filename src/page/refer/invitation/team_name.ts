import { tr } from '@/translation/message'

/** The letters with which languages number teams: "Team A", "الفريق أ", "टीम ए". */
const LETTERS = ['A B C D', 'أ ب ج د', 'ए बी सी डी'].map((letters) => letters.split(' '))

/** Returns the name of a team: "Team A" for `tier` 0, "Team B" for 1. Only the first name is translated. */
export function teamName(
  tier: number,
  first: 'referearn_team_a' | 'referearn_commission_teama' = 'referearn_team_a',
) {
  const name = tr(first)
  const letters = LETTERS.find(([letter]) => name.includes(letter!))!
  return name.replace(letters[0]!, letters[tier]!)
}
