import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import type { Id } from '@/kernel/record'

/**
 * The list of notices about the player's account, or of messages from the operator. The server sends it as a whole.
 * After each change, the list and the number of unread entries are reloaded.
 */
export abstract class InboxList<Row extends { id: Id | null }> extends Controller {
  readonly list = new PagedList<Row>(
    async () => ({ records: await this.ask(), pages: 1 }),
    ({ id }) => id,
  )

  protected abstract ask(): Promise<Row[]>
  protected abstract readonly unread: number
  /** The name under which the list is kept for the next visit to the page. */
  protected abstract readonly question: string

  override onInit() {
    this.list.keptAs(this.question)
    // Reloads the list when the number of unread entries grows, because there is a new entry.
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
    locator.find('HomeController').unReadCount().catch(reportError)
    // The error is ignored here, because the list itself shows it, with a button to retry.
    await this.list.load({ keepRest: true }).catch(() => {})
  }
}
