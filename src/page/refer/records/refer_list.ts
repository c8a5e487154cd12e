import type { DateRange } from '@/common/calendar/record_calendar'
import type { Clock } from '@/common/dates/server_days'
import { codeLetters } from '@/common/inputs/code_letters'
import { type Paged, PagedList } from '@/common/lists/paged_list'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { ReferEranPageState } from '../controls/refer_eran_page_state'

/** The list of a tab, limited to the chosen days and, if an id is typed, to that member of the referral team. */
export class ReferList<Row, Answer extends Paged<Row> = Paged<Row>> extends State {
  range: ReferEranPageState
  /** The search field for the id of a member of the referral team. */
  readonly uidController = new TextField('', codeLetters)
  list: PagedList<Row, Answer>

  constructor(
    private readonly _fetch: (
      page: number,
      times: [begin: string, end: string],
      uid: string,
    ) => Promise<Answer & Paged<Row>>,
    private readonly _idOf?: (row: Row) => unknown,
    clock: Clock = 'server',
  ) {
    super()
    this.range = new ReferEranPageState(0, clock)
    this.list = this._ask()
  }

  chooseDays(days: DateRange) {
    this.range = new ReferEranPageState(days, this.range.clock)
    this.search()
  }

  /** Starts a new list, for the id in the search field. All its pages use this id, whatever is typed later. */
  search() {
    this.list = this._ask() as typeof this.list
  }

  private _ask() {
    const { range } = this
    const { text } = this.uidController
    return new PagedList<Row, Answer>((page) => this._fetch(page, range.timesOf(page), text), this._idOf)
  }
}
