import type { Filter } from '@/kernel/text_field'

const EMOJI = /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}\u{2B50}-\u{2B55}]/gu

/** Codes and ids are printed with blanks and hyphens that don't belong to them. */
export const codeLetters: Filter = (next) =>
  next
    .replace(/^\s+/, '')
    .replace(/[!@#$%^&*()+=._-]/g, '')
    .replace(EMOJI, '')
