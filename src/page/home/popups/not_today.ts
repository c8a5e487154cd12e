import { yearMonthDay } from '@/common/dates/date_texts'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

/** By the phone's own calendar. */
const today = () => yearMonthDay(new Date())

/** The player has asked to see this no more today. */
export const isOverForToday = (key: string) => KxSharedPrefsUtil.getString(key) === today()
export const endForToday = (key: string) => void KxSharedPrefsUtil.setString(key, today())
