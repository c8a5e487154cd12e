import { locale, type TextKey, tr, trNamed } from '@/translation/message'
import { padded } from './date_texts'

type Unit = 'second' | 'minute' | 'hour' | 'day' | 'month' | 'year'

/** The names of the units in Khmer, because Chromium doesn't know them. */
const KHMER: Record<Unit, string> = {
  second: 'វិនាទី',
  minute: 'នាទី',
  hour: 'ម៉ោង',
  day: 'ថ្ងៃ',
  month: 'ខែ',
  year: 'ឆ្នាំ',
}

/** "3 days" */
export function lengthText(count: number, unit: Unit): string {
  const { written } = locale
  if (written === 'km') return `${count} ${KHMER[unit]}`
  return new Intl.NumberFormat(written, { style: 'unit', unit, unitDisplay: 'long' }).format(count)
}

/** "3 days ago" */
export function agoText(count: number, unit: Unit): string {
  const { written } = locale
  if (written === 'km') return `${count} ${KHMER[unit]}មុន`
  return new Intl.RelativeTimeFormat(written).format(-count, unit)
}

/** How long ago something was: "5 minutes ago". In English, less than `few` seconds are "a few seconds ago". */
export function ageText(milliseconds: number, few: number): string {
  const seconds = Math.max(1, Math.floor(milliseconds / 1000))
  const minutes = Math.floor(seconds / 60)
  const hours = Math.floor(minutes / 60)
  if (seconds < few && locale.written === 'en') return 'a few seconds ago'
  if (minutes < 1) return agoText(seconds, 'second')
  if (hours < 1) return agoText(minutes, 'minute')
  return hours < 24 ? agoText(hours, 'hour') : agoText(Math.floor(hours / 24), 'day')
}

/** "January" for 1. */
export const monthName = (month: number) => tr(`common_month_formatter_${padded(month)}` as TextKey)

/** "Jan.2027" */
export const monthOfYear = (month: number, year: number) =>
  trNamed('common_month_of_year', {
    month: locale.written === 'en' ? monthName(month).slice(0, 3) : monthName(month),
    year,
  })
