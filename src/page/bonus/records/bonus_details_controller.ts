import type { BonusDetailBean } from '@/api/bonus/bonus_detail_bean'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { DateRange } from '@/common/calendar/record_calendar'
import { ShownDays } from '@/common/calendar/shown_days'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { tr } from '@/translation/message'

declare module '@/kernel/locator' {
  interface Controllers {
    BonusDetailsController: BonusDetailsController
  }
}

/** Identifies a row of the list, since records have no id: by task, time and amount. */
const idOf = (record: BonusDetailBean) =>
  record.taskPushId === null ? record : `${record.taskPushId} ${record.createTime} ${record.bonus}`

/** The bonuses that the player has received during the chosen days. */
export class BonusDetailsController extends Controller {
  /** The chosen days; `null` for all bonuses. */
  days: ShownDays | null = new ShownDays(14)
  list = this._makeList()

  get timeFormater() {
    return this.days?.text ?? tr('common_all')
  }

  choose(range: DateRange | null) {
    this.days = range && new ShownDays(range)
    this.list = this._makeList()
  }

  private _makeList() {
    const { days } = this
    const fetch = async (current: number) => {
      const [beginTime, endTime] = days?.timesOf(current) ?? []
      const more = current > 1 && { tagType: '1' }
      return {
        records: await BonusRepository.getBonusList({ current, size: 20, ...more, beginTime, endTime }),
      }
    }
    return new PagedList<BonusDetailBean>(fetch, idOf).keptAs(`bonuses ${this.timeFormater}`)
  }
}
