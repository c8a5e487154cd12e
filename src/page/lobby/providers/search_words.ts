const SPECIAL = /[!@#$%^&*)(+=._-]+/g
const EMOJI = /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]+/gu

/** Keyboards for Chinese and Japanese write Latin letters as wide as their own, which the name of no game has. */
export const narrow = (text: string) =>
  text.replace(/[\uFF01-\uFF5E\u3000]/g, (wide) => wide.normalize('NFKC'))

/** What a search for games leaves of an edit: no leading blanks, signs or emoji. */
export const searchFilter = (text: string) => narrow(text).trimStart().replace(SPECIAL, '').replace(EMOJI, '')

/** Shorter words search nothing. */
export const isSearch = (words: string) => words.length >= 3
