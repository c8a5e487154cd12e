import type { DateRange } from '@/common/calendar/record_calendar'
import type { Clock } from '@/common/dates/server_days'
import { codeLetters } from '@/common/inputs/code_letters'
import { type Paged, PagedList } from '@/common/lists/paged_list'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { ReferEranPageState } from '../controls/refer_eran_page_state'

/** A list of a tab, for the days and the member's id that the player has chosen. */
export class ReferList<Row, Answer extends Paged<Row> = Paged<Row>> extends State {
  range: ReferEranPageState
  /** The input for a member's id. */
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

  /** Starts a new list. It keeps the id as it is now, so that typing doesn't change what further pages contain. */
  search() {
    this.list = this._ask() as typeof this.list
  }

  private _ask() {
    const { range } = this
    const { text } = this.uidController
    return new PagedList<Row, Answer>((page) => this._fetch(page, range.timesOf(page), text), this._idOf)
  }
}
