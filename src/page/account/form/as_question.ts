import { isRightToLeft } from '@/translation/message'

/** Some translations bring their own question mark. */
export const asQuestion = (text: string) =>
  /[?？؟]\s*$/.test(text) ? text : text + (isRightToLeft() ? '؟' : '?')
