import { isRightToLeft } from '@/translation/message'

/** "live-casino  games" as "Live Casino Games". */
export const labCapitalizeWords = (text: string) =>
  text
    .split(/[\s-]+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ')

/** "Casino, Sports" */
export const listed = (parts: readonly string[]) => parts.join(isRightToLeft() ? '، ' : ', ')
