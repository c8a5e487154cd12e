import { State } from '@/kernel/controller'
import { type Clock, todayBy } from '../dates/server_days'

/** One day in the calendar's grid. */
export interface CalendarModel {
  dateTime: Date
  /** Whether this day is selected, and no other. */
  isSelect: boolean
  // The next three are only true in ranges of two days or more.
  isStart: boolean
  isMiddle: boolean
  isEnd: boolean
  isToday: boolean
  /** Whether the day is in the future and cannot be chosen. */
  isNextDay: boolean
}

/** The first month that the lists of years and months offer. */
const FIRST_MONTH = { year: 2023, month: 9 }

const dayOf = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate())

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i)

/** The month that the calendar shows, and the range of days chosen so far. */
export class CalendarViewState extends State {
  currentYear: number
  /** From 1 to 12. */
  currentMonth: number
  startDate: Date | null
  endDate: Date | null
  /** Whether "Today" was tapped. The days are then shown even if the list of months or years was open. */
  isTodaySelected = false
  private _open: 'days' | 'months' | 'years' = 'days'

  constructor(
    startDate?: Date | null,
    endDate?: Date | null,
    private readonly _clock: Clock = 'phone',
  ) {
    super()
    this.currentYear = this.today.getFullYear()
    this.currentMonth = this.today.getMonth() + 1
    this.startDate = startDate ? dayOf(startDate) : null
    this.endDate = endDate ? dayOf(endDate) : null
  }

  get today() {
    return todayBy(this._clock)
  }

  get body() {
    return this.isTodaySelected ? 'days' : this._open
  }

  /** The days of the shown month, in whole weeks from Sunday to Saturday. Days of other months are `null`. */
  get dayList(): (CalendarModel | null)[] {
    const { currentYear: year, currentMonth: month } = this
    const before = new Date(year, month - 1, 1).getDay()
    const days = new Date(year, month, 0).getDate()
    return range(1 - before, (before + days > 35 ? 42 : 35) - before).map((day) =>
      day < 1 || day > days ? null : this._model(new Date(year, month - 1, day)),
    )
  }

  private _model(dateTime: Date): CalendarModel {
    const [day, start, end, now] = [dateTime, this.startDate, this.endDate, this.today].map((date) =>
      date?.getTime(),
    ) as [number, number?, number?, number?]
    const isRange = start !== undefined && end !== undefined && start !== end
    return {
      dateTime,
      isSelect: !isRange && day === start,
      isStart: isRange && day === start,
      isMiddle: isRange && start < day && day < end,
      isEnd: isRange && day === end,
      isToday: day === now,
      isNextDay: day > now!,
    }
  }

  dayTap({ dateTime, isNextDay, isToday }: CalendarModel) {
    if (isNextDay) return
    if (!isToday) this.isTodaySelected = false
    if (this.startDate && !this.endDate && dateTime >= this.startDate) this.endDate = dateTime
    else [this.startDate, this.endDate] = [dateTime, null]
  }

  /** Makes today the end of the range. */
  todayTap() {
    this.isTodaySelected = true
    this.endDate = this.today
    this.startDate ??= this.endDate
    this._show(this.endDate)
  }

  reset() {
    this.startDate = this.endDate = null
    this.isTodaySelected = false
  }

  addOneMonth() {
    this._show(new Date(this.currentYear, this.currentMonth))
  }

  deleteMonth() {
    this._show(new Date(this.currentYear, this.currentMonth - 2))
  }

  private _show(date: Date) {
    this.currentYear = date.getFullYear()
    this.currentMonth = date.getMonth() + 1
  }

  get years() {
    return range(FIRST_MONTH.year, this.today.getFullYear())
  }

  get months() {
    return range(this.currentYear === FIRST_MONTH.year ? FIRST_MONTH.month : 1, 12)
  }

  chooseMonth() {
    this._open = 'years'
    this.isTodaySelected = false
  }

  yearTap(year: number) {
    this.currentYear = year
    this._open = 'months'
  }

  monthTap(month: number) {
    this.currentMonth = month
    this._open = 'days'
  }
}
