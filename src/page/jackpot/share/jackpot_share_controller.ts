/*
 * Keeps both lists of shares current, each with its own pages and its own cache key. They load
 * together at the start, after a login and on return to the page. After a payment, claims.ts calls
 * markPaid(), which changes the rows at once and then reloads.
 */
import type { ShareRecordsBeanRecords } from '@/api/jackpot/jackpot_bonus_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { onPlayerReset } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    JackpotShareController: JackpotShareController
  }
}

const server = new JackpotRepository()
/**
 * The index becomes part of the key: "jackpot shares 0" and "jackpot shares 1". The two methods
 * are passed detached, so they must work without being called on the server object.
 */
const makeLists = () =>
  [server.queryShareRecords, server.queryShareRecordsFromAssistant].map((ask, tab) =>
    new PagedList<ShareRecordsBeanRecords>(
      (current) => ask({ current, size: 20 }),
      ({ parentJackpotBonusRecordId }) => parentJackpotBonusRecordId,
    ).keptAs(`jackpot shares ${tab}`),
  )

/** Two lists: prizes that the player has shared, and prizes of others that he has helped with. */
export class JackpotShareController extends Controller {
  lists = makeLists()

  override onInit() {
    onPlayerReset(() => (this.lists = makeLists()))
    EventBusUtils.listen({ login: () => this._load() })
    this._load()
  }

  override onReturn() {
    this._load()
  }

  /** Marks a reward as claimed, and reloads the lists. */
  markPaid(rewardId: string) {
    // Searches both lists by the id of the reward, which is not the id that identifies a row.
    for (const share of this.lists.flatMap(({ rows }) => rows))
      if (String(share.jackpotBonusRecordId) === rewardId) share.hasBonus = false
    this._load()
  }

  private _load() {
    for (const list of this.lists) list.load({ keepRest: true }).catch(reportError)
  }
}
