import { plainText } from '@/common/parsing/plain_text'

const SIGNS = /[!@#$%^&*()+=._\-\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]/gu

/** Codes and ids are printed with hyphens, and copied with blanks, that don't belong to them. */
export const codeLetters = (text: string) => plainText(text).replace(SIGNS, '').trim()
