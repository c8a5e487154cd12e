import { serverNow } from '@/kernel/server_time'
import { readIsoDate, recordTime, yearMonthDay } from './date_texts'

// The server counts cashbacks and referrals by the days of its own time zone, not by those of the phone.

/** Returns the server's date, such as "2025-03-31", at a time in milliseconds. */
export const serverDay = (time: number) => recordTime(time).slice(0, 10)

/** Today's date by the server's clock, as local midnight of that date. */
export const serverToday = () => readIsoDate(serverDay(serverNow()))

/** Whose clock decides when a day begins: the phone's in lists with times, the server's in lists with dates only. */
export type Clock = 'phone' | 'server'

export const todayBy = (clock: Clock) =>
  clock === 'server' ? serverToday() : readIsoDate(yearMonthDay(new Date(serverNow())))
