import { serverNow } from '@/kernel/server_time'
import { readIsoDate, recordTime } from './date_texts'

// Cashbacks, bonuses, bets and referrals are counted by the days of the server's clock, wherever the phone is.

/** The day of a moment, "2025-03-05". */
export const serverDay = (time: number) => recordTime(time).slice(0, 10)

/** The day that it is there, as a date of the phone's calendar. */
export const serverToday = () => readIsoDate(serverDay(serverNow()))
