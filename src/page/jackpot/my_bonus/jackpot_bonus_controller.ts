/*
 * Keeps the paged list of the player's prizes current. It loads at the start, after a login and on
 * return to the page. claimReward() in claims.ts calls markPaid() after a payment, so the row
 * changes at once and the reload then brings the server's state.
 */
import type { JackpotBonusRecords } from '@/api/jackpot/jackpot_bonus_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { onPlayerReset } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    JackpotBonusController: JackpotBonusController
  }
}

/**
 * The order matters, because the numbers are compared with the status in the records: 1 can be
 * claimed, 3 has expired.
 */
export enum BonusStatus {
  pending,
  claimable,
  claimed,
  ended,
}

const server = new JackpotRepository()
const makeList = () =>
  new PagedList<JackpotBonusRecords>(
    (current) => server.jackpotBonusRecordList({ current, size: 20 }),
    ({ id }) => id,
  )

/** All jackpot prizes that the player has won. */
export class JackpotBonusController extends Controller {
  bonuses = makeList()

  override onInit() {
    onPlayerReset(() => (this.bonuses = makeList()))
    EventBusUtils.listen({ login: () => this._load() })
    this._load()
  }

  override onReturn() {
    this._load()
  }

  /** Marks a prize as claimed, and reloads the list. */
  markPaid(rewardId: string) {
    // The ids in the rows can be bigints, so they are compared as text.
    const bonus = this.bonuses.rows.find(({ id }) => String(id) === rewardId)
    if (bonus) bonus.status = BonusStatus.claimed
    this._load()
  }

  private _load() {
    this.bonuses.load({ keepRest: true }).catch(reportError)
  }
}
