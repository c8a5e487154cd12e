import type { MessageData, MessageModel } from './notification_beans'

const LINE_BREAKS = /[\t\n\v\f\r\u2028\u2029]+/g
/** Control characters, and code points that stand for nothing. Joiners stay: scripts and emoji need them. */
const UNPRINTABLE = /[\p{Cc}\p{Co}\p{Cs}\u200B\u2060\uFEFF\uFFFD]/gu

/** A message in a language: the first text of each kind that is not empty. */
export function textsOf({ data }: MessageModel, language: string) {
  const first = (key: 'title' | 'context' | 'sing') =>
    data?.find((one: MessageData) => one.language === language && one[key])?.[key] ?? ''
  const context = first('context').replace(LINE_BREAKS, ' ').replace(UNPRINTABLE, '').trim()
  return { title: first('title'), context, sing: first('sing') }
}

/** What a message's card shows and offers. */
export function offersOf({ status, isAttachment, amount }: MessageModel) {
  const value = Number(amount ?? 0) || 0
  return {
    hasReward: value > 0,
    hasGift: (status ?? 0) < 3 && isAttachment === true,
    isNew: status === 0 && isAttachment === false,
    canReceive: value > 0 && (status === 0 || (status === 2 && isAttachment === true)),
    canDelete: value === 0 || status === 3 || (status === 1 && isAttachment === false),
    isReceived: status === 3,
  }
}
