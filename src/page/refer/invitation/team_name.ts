import { tr } from '@/translation/message'

/** The letters with which languages number teams: "Team A", "الفريق أ", "टीम ए". */
const LETTERS = ['A B C D', 'أ ب ج د', 'ए बी सी डी'].map((letters) => letters.split(' '))

/** The name of a team. It is made from the first team's name by replacing the letter. */
export function teamName(
  tier: number,
  first: 'referearn_team_a' | 'referearn_commission_teama' = 'referearn_team_a',
) {
  const name = tr(first)
  const letters = LETTERS.find(([letter]) => name.includes(letter!))!
  return name.replace(letters[0]!, letters[tier]!)
}
