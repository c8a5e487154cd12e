import { isRightToLeft, locale } from '@/translation/message'

const STOPS: Record<string, string> = { zh: '。', hi: '।', km: '។', th: '' }
const COMMAS: Record<string, string> = { zh: '，', ar: '،', th: '' }

/** The full stop of the current language, for sentences that the app puts together. */
export const fullStop = () => STOPS[locale.written] ?? '.'
export const comma = () => COMMAS[locale.written] ?? ','

/** Turns "live-casino  games" into "Live Casino Games". */
export const labCapitalizeWords = (text: string) =>
  text
    .split(/[\s-]+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')

/** Joins texts to a list: "Casino, Sports". */
export const listed = (parts: readonly string[]) => parts.join(isRightToLeft() ? '، ' : ', ')
