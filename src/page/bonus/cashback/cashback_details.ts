import { BonusRepository } from '@/api/bonus/bonus_repository'
import { cashbackTable } from '@/api/bonus/cashback_table'
import { addDays, yearMonthDay } from '@/common/dates/date_texts'
import { PersonalUtil } from '@/common/dates/personal_util'
import { serverToday } from '@/common/dates/server_days'
import { ViewState } from '@/common/status/view_state'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { isRefusal } from '@/network/response'

/** The cashback of one day, for each type of game. */
export class CashbackDetails extends State {
  viewState = ViewState.initializing
  table = cashbackTable([])
  /** Why the server has refused to load the day; otherwise empty. */
  refusal = ''
  private readonly _newest = latest()

  /** `selectedDate` is the day to show at first, such as "2025-03-31". */
  constructor(public selectedDate: string) {
    super()
  }

  /** Whether the chosen day is the last possible one, which is tomorrow. */
  get isLastDay() {
    return PersonalUtil.isDateAfterOrEqualTomorrow(this.selectedDate)
  }

  /** Returns the day after the chosen one (`days`: 1), or the day before it (-1). */
  dayAfter(days: 1 | -1) {
    return yearMonthDay(addDays(PersonalUtil.parseYYYYMMDDDateString(this.selectedDate), days))
  }

  /** Shows another day. If that is later than tomorrow, shows today instead. */
  async select(day: string) {
    this.selectedDate = PersonalUtil.isDateAfterTomorrow(day) ? yearMonthDay(serverToday()) : day
    await this.load()
  }

  async load() {
    this.table = cashbackTable([])
    this.viewState = ViewState.busy
    this.refusal = ''
    try {
      await this._newest(BonusRepository.getCashBackDetailList(this.selectedDate), (details) => {
        this.table = cashbackTable(details)
        this.viewState = details.length ? ViewState.idle : ViewState.empty
      })
    } catch (error) {
      this.viewState = ViewState.error
      if (isRefusal(error)) this.refusal = error.message
    }
  }
}
