import type { ShareRecordsBeanRecords } from '@/api/jackpot/jackpot_bonus_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'

declare module '@/kernel/locator' {
  interface Controllers {
    JackpotShareController: JackpotShareController
  }
}

const server = new JackpotRepository()

/** The prizes that the player has shared, and those of others that he has helped with. */
export class JackpotShareController extends Controller {
  readonly shared = new PagedList<ShareRecordsBeanRecords>(
    (current) => server.queryShareRecords({ current, size: 20 }),
    ({ parentJackpotBonusRecordId }) => parentJackpotBonusRecordId,
  )
  readonly participated = new PagedList<ShareRecordsBeanRecords>(
    (current) => server.queryShareRecordsFromAssistant({ current, size: 20 }),
    ({ parentJackpotBonusRecordId }) => parentJackpotBonusRecordId,
  )

  private readonly _lists = [this.shared, this.participated]

  override onInit() {
    this._load()
  }

  /** A reward has been claimed, here or elsewhere. */
  paidOut(rewardId: string) {
    for (const record of this._lists.flatMap(({ rows }) => rows))
      if (String(record.jackpotBonusRecordId) === rewardId) record.hasBonus = false
    this._load()
  }

  private _load() {
    for (const list of this._lists) list.load({ keepRest: true }).catch(reportError)
  }
}
