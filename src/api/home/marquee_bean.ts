import { id, list, number, of, record, text } from '@/kernel/record'

export class MarqueeContent extends record({ language: text, text }) {}

/** An announcement of the operator that scrolls across the home page. */
export class MarqueeBean extends record({
  areaCodes: text,
  channelIds: text,
  content: list(of(MarqueeContent)),
  createTime: text,
  id,
  playEndTime: text,
  playStartTime: text,
  sort: number,
  tid: number,
  updateBy: text,
  visibleType: number,
}) {}
