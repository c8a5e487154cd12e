import { yearMonthDay } from '@/common/dates/date_texts'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

/** Today's date in the phone's time zone. */
const today = () => yearMonthDay(new Date())

/** Whether the player has chosen not to see this again today. */
export const isOverForToday = (key: string) => KxSharedPrefsUtil.getString(key) === today()
export const endForToday = (key: string) => void KxSharedPrefsUtil.setString(key, today())
