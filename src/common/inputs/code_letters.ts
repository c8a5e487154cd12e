import { plainText } from '@/common/parsing/plain_text'

const SIGNS = /[!@#$%^&*()+=._\-\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]/gu

/** Removes hyphens, other signs and outer spaces. Printed or copied codes and ids often contain them. */
export const codeLetters = (text: string) => plainText(text).replace(SIGNS, '').trim()
