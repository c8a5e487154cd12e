import type { MessageData, MessageModel } from './notification_beans'

const LINE_BREAKS = /[\t\n\v\f\r\u2028\u2029]+/g
/** Characters that can't be shown. Zero-width joiners are kept: some scripts and emoji need them. */
const UNPRINTABLE = /[\p{Cc}\p{Co}\p{Cs}\u200B\u2060\uFEFF\uFFFD]/gu

/**
 * The title, text and signature (`sing`) of a message in one language. Each is taken from the first entry that has
 * it.
 */
export function textsOf({ data }: MessageModel, language: string) {
  const first = (key: 'title' | 'context' | 'sing') =>
    data?.find((one: MessageData) => one.language === language && one[key])?.[key] ?? ''
  const context = first('context').replace(LINE_BREAKS, ' ').replace(UNPRINTABLE, '').trim()
  return { title: first('title'), context, sing: first('sing') }
}

/** Which badges and buttons a message's card shows. */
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
