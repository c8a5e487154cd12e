const SPECIAL = /[!@#$%^&*)(+=._-]+/g
const EMOJI = /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]+/gu

/**
 * Replaces the wide Latin letters of Chinese and Japanese keyboards by normal ones, which games have in their names.
 */
export const narrow = (text: string) =>
  text.replace(/[\uFF01-\uFF5E\u3000]/g, (wide) => wide.normalize('NFKC'))

/** Removes leading blanks, special characters and emoji from a search text. */
export const searchFilter = (text: string) => narrow(text).trimStart().replace(SPECIAL, '').replace(EMOJI, '')

/** Whether a search text is long enough. */
export const isSearch = (words: string) => words.length >= 3
