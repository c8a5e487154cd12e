import { BonusRepository } from '@/api/bonus/bonus_repository'
import { cashbackTable } from '@/api/bonus/cashback_table'
import { addDays, yearMonthDay } from '@/common/dates/date_texts'
import { PersonalUtil } from '@/common/dates/personal_util'
import { serverToday } from '@/common/dates/server_days'
import { ViewState } from '@/common/status/view_state'
import { State } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { isRefusal } from '@/network/response'

/** A day's cashback by kind of games. */
export class CashbackDetails extends State {
  viewState = ViewState.initializing
  table = cashbackTable([])
  private readonly _newest = latest()

  /** Begins with a day, "2025-03-05". */
  constructor(public selectedDate: string) {
    super()
  }

  /** Tomorrow is the last one. */
  get isLastDay() {
    return PersonalUtil.isDateAfterOrEqualTomorrow(this.selectedDate)
  }

  /** So many days after the selected one. */
  dayAfter(days: 1 | -1) {
    return yearMonthDay(addDays(PersonalUtil.parseYYYYMMDDDateString(this.selectedDate), days))
  }

  /** A day that is still to come gives way to today. */
  async select(day: string) {
    this.selectedDate = PersonalUtil.isDateAfterTomorrow(day) ? yearMonthDay(serverToday()) : day
    await this.load()
  }

  async load() {
    this.table = cashbackTable([])
    this.viewState = ViewState.busy
    try {
      await this._newest(BonusRepository.getCashBackDetailList(this.selectedDate), (details) => {
        this.table = cashbackTable(details)
        this.viewState = details.length ? ViewState.idle : ViewState.empty
      })
    } catch (error) {
      this.viewState = isRefusal(error) ? ViewState.empty : ViewState.error
    }
  }
}
