import { serverNow } from '@/kernel/server_time'
import { readIsoDate, recordTime, yearMonthDay } from './date_texts'

// Cashbacks and referrals are counted by the days of the server's clock, wherever the phone is.

/** The day of a moment, "2025-03-05". */
export const serverDay = (time: number) => recordTime(time).slice(0, 10)

/** The day that it is there, as a date of the phone's calendar. */
export const serverToday = () => readIsoDate(serverDay(serverNow()))

/** Whose days are meant: the phone's, where rows show when something was, or the server's, where rows are its days. */
export type Clock = 'phone' | 'server'

export const todayBy = (clock: Clock) =>
  clock === 'server' ? serverToday() : readIsoDate(yearMonthDay(new Date(serverNow())))
