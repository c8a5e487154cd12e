import { assign } from '@/kernel/assign'
import type {
  DepositRecords,
  WalletTipsEntityRecords,
  WithdrawalRecords,
} from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { ShownDays } from '@/common/calendar/shown_days'
import type { Option } from '@/common/form/option'
import { type Paged, PagedList } from '@/common/lists/paged_list'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { State } from '@/kernel/controller'
import { isRefusal } from '@/network/response'
import type { TextKey } from '@/translation/message'
import { logFailure } from '../log_failure'

export type AnyRecord = DepositRecords | WithdrawalRecords | WalletTipsEntityRecords

interface Kind {
  name: 'deposits' | 'withdrawals' | 'tips' | 'rain'
  title: TextKey
  /** The options of the status filter. The values are the server's codes; 0 means all. */
  statuses: Option<number, TextKey>[]
  fetch: (
    page: number,
    status: number,
    range: { beginTime: string; endTime: string },
  ) => Promise<Paged<AnyRecord>>
}

const orderStatuses = (completed: number, failed: number, inProgress: number): Kind['statuses'] => [
  { value: 0, label: 'common_all' },
  { value: completed, label: 'common_completed' },
  { value: failed, label: 'common_failed' },
  { value: inProgress, label: 'common_in_progress' },
]
const DIRECTIONS: Kind['statuses'] = [
  { value: 0, label: 'common_all' },
  { value: 1, label: 'wallet_gift_received' },
  { value: 2, label: 'common_give' },
]

export const KINDS: Kind[] = [
  {
    name: 'deposits',
    title: 'wallet_deposit',
    statuses: orderStatuses(1, 3, 2),
    fetch: WalletRepository.deposits,
  },
  {
    name: 'withdrawals',
    title: 'wallet_withdrawal',
    statuses: orderStatuses(2, 3, 1),
    fetch: WalletRepository.withdrawals,
  },
  {
    name: 'tips',
    title: 'chat_tip',
    statuses: DIRECTIONS,
    fetch: (page, status, range) => WalletRepository.tips(page, status, true, range),
  },
  {
    name: 'rain',
    title: 'common_money_rain',
    statuses: DIRECTIONS,
    fetch: (page, status, range) => WalletRepository.tips(page, status, false, range),
  },
]

/** Returns the id of a record: its order number, or the record itself if it has none. */
function idOf(record: AnyRecord) {
  if ('orderNo' in record) return record.orderNo ? `${record.op} ${record.orderNo}` : record
  return ('orderNumber' in record ? record.orderNumber : record.withdrawOrderNumber) ?? record
}

/** The player's records of one kind, for example deposits, filtered by days and status. */
export class RecordList extends State {
  days = new ShownDays(31)
  status = 0
  /** The records that are shown. If the filter changes, the old ones stay until the new ones have loaded. */
  list: PagedList<AnyRecord>
  private _newest: PagedList<AnyRecord> | null = null

  constructor(readonly kind: Kind) {
    super()
    this.list = this._createList()
  }

  get isWaiting() {
    return this._newest !== this.list
  }

  open() {
    if (!this._newest || this.list.viewState === ViewState.error) void this.load()
    else this.renew()
  }

  /** Reloads the records in the background. The scroll position stays. */
  renew() {
    if (!this.isWaiting) this.list.load({ keepRest: true }).catch(logFailure)
  }

  choose(choice: Partial<Pick<RecordList, 'days' | 'status'>>) {
    assign<RecordList>(this, choice)
    void this.load()
  }

  async load() {
    const newList = (this._newest = this._createList())
    if (!this.list.rows.length) this.list = newList
    try {
      await newList.load()
    } catch (error) {
      // Shows why the server has refused the request. After other errors, such as a lost connection, an error page
      // replaces the rows.
      if (isRefusal(error) && newList === this._newest) KxToastWidget.showError(error.message)
    }
    if (newList === this._newest) this.list = newList
  }

  private _createList() {
    const { kind, status, days } = this
    const fetch = (page: number) => {
      const [beginTime, endTime] = days.timesOf(page)
      return kind.fetch(page, status, { beginTime, endTime })
    }
    const list = new PagedList<AnyRecord>(fetch, idOf)
    return list.keptAs([kind.title, status, days.text].join(' '))
  }
}
