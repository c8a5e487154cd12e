import type { BonusDetailBean } from '@/api/bonus/bonus_detail_bean'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { addDays } from '@/common/dates/date_texts'
import { RecordUtil } from '@/common/dates/record_util'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { serverDate } from '@/kernel/server_time'

declare module '@/kernel/locator' {
  interface Controllers {
    BonusDetailsController: BonusDetailsController
  }
}

/** Twice the same bonus is two rows, unless a page begins with the end of the one before. */
const numberOf = (record: BonusDetailBean) =>
  record.taskPushId === null ? record : `${record.taskPushId} ${record.createTime} ${record.bonus}`

/** The bonuses that the player has received, in the days that he has chosen. */
export class BonusDetailsController extends Controller {
  private readonly _today = serverDate()
  /** Both, or neither for all bonuses. */
  startTime: Date | null = addDays(this._today, -14)
  endTime: Date | null = this._today
  list = this._makeList()

  get timeFormater() {
    const { startTime, endTime, _today: today } = this
    if (!startTime || !endTime) return `${today.getMonth() + 1}/${today.getDate()}/${today.getFullYear()}`
    return [startTime, endTime].map(RecordUtil.timeToMMDDYYYY).join(' - ')
  }

  choose(startTime: Date | null, endTime: Date | null) {
    Object.assign(this, { startTime, endTime })
    this.list = this._makeList()
  }

  private _makeList() {
    const { startTime, endTime } = this
    const range = startTime &&
      endTime && {
        beginTime: RecordUtil.timeToStartTimeStr(startTime),
        endTime: RecordUtil.timeToEndTimeStr(endTime),
      }
    const fetch = async (current: number) => {
      const more = current > 1 && { tagType: '1' }
      return { records: await BonusRepository.getBonusList({ current, size: 20, ...more, ...range }) }
    }
    return new PagedList<BonusDetailBean>(fetch, numberOf)
  }
}
