import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'

/** A list that comes whole. After each change it is asked for again, and so is how much waits to be read. */
export abstract class InboxList<Row extends { id: Id | null }> extends Controller {
  readonly list = new PagedList<Row>(
    async () => ({ records: await this.ask(), pages: 1 }),
    ({ id }) => id,
  )

  protected abstract ask(): Promise<Row[]>
  protected abstract readonly unread: number
  /** Names it for the next visit. */
  protected abstract readonly question: string

  override onInit() {
    this.list.keptAs(this.question)
    // Each push has them counted anew: more than before means that one is missing here.
    this.watch(
      () => this.unread,
      (now, before = 0) => {
        if (now > before) void this.load()
      },
    )
    void this.load()
  }

  override onReturn() {
    return this.load()
  }

  async load() {
    // What fails shows as a view that can be tried again.
    await this.list.load({ keepRest: true }).catch(() => {})
    locator.find('HomeController').unReadCount().catch(reportError)
  }
}
