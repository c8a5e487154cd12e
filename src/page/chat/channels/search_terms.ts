/**
 * Refuses a search term with the text of the first rule it breaks, or accepts it with `null`.
 */
const SPECIAL = /[!@#$%^&*)(+=._-]/
const EMOJI =
  /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1F8FF}\u{1F900}-\u{1F9FF}\u{1FA00}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]/u

/** Why a term is not searched for. */
export function whyNoSearch(term: string): string | null {
  if (!term) return 'Search terms need to be larger than 3 bytes'
  if (SPECIAL.test(term)) return 'Search terms should not contain special characters'
  if (EMOJI.test(term)) return 'Search terms should not contain emoji characters'
  // A term of spaces is truthy, so it gets past the first check.
  if (!term.trim()) return 'Search terms cannot be empty or consist of only spaces'
  return null
}
