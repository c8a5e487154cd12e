import { isRightToLeft } from '@/translation/message'

/** Adds a question mark, unless the translation has one already. */
export const asQuestion = (text: string) =>
  /[?？؟]\s*$/.test(text) ? text : text + (isRightToLeft() ? '؟' : '?')
