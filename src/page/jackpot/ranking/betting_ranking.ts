import { RankingData, RankingResponseData } from '@/api/jackpot/jackpot_bean'
import type { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { PagedList } from '@/common/lists/paged_list'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, LogLevel } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { type Feat, marqueeText, NOBODY } from '../marquee_text'

/** The storage key for the ranking that the player has seen most recently. */
const SEEN = 'jackpot_ranking'
const ROWS = 10
const PLACES = 'first second Third Fourth Fifth Sixth Seventh Eighth Ninth Tenth'
  .split(' ')
  .map((place, i): Feat => [`reached_ranking_jackpot_${place}_place_bet`, `No.${i + 1}`])

const seenBefore = () =>
  KxSharedPrefsUtil.getJson(SEEN, (json) => RankingResponseData.fromJson(json))?.records ?? []

const orderOf = (answer: RankingResponseData | null) =>
  answer?.records?.map(({ playerId }) => playerId).join()

/** The players who are new in a ranking, or have a better place than before. */
export function getRisingOrNewItems(before: RankingData[], now: RankingData[]) {
  const places = new Map(before.map(({ playerId, ranking }) => [playerId, ranking ?? Infinity]))
  return now.filter(({ playerId, ranking }) => (ranking ?? Infinity) < (places.get(playerId) ?? Infinity))
}

/** The ranking of a jackpot: it sorts players by their bets. */
export class BettingRanking extends Controller {
  viewState = ViewState.busy
  /** The first page of the ranking; `null` until it has loaded. */
  answer: RankingResponseData | null = null
  /** Changes whenever players have changed places, so that the ranking appears with its animation again. */
  round = 0
  /** The players who have risen since the last visit, for the line of news. */
  risen: RankingData[] = []
  /** The complete ranking, which loads page by page. `null` until the player opens it. */
  table: PagedList<RankingData, RankingResponseData> | null = null

  private readonly _newest = latest()
  private readonly _before = seenBefore()
  private _preloaded: { id: Id; page: Promise<RankingResponseData> } | null = null
  private _id: Id | null = null
  /** The id of the player who has requested `answer`; 0 for a guest. */
  private _playerId = 0
  private _isActive = true

  constructor(private readonly _server: JackpotRepository) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this._preloaded = null
      for (const answer of [this.answer, this.table?.answer]) if (answer) answer.playerData = null
    })
    // Drops the preloaded ranking after a login: it was requested as a guest, so it lacks the player's own place.
    EventBusUtils.listen({ login: () => (this._preloaded = null) })
  }

  get rankingTopList() {
    return this.answer?.records?.slice(0, 3) ?? []
  }

  /** Places 4 to 6, and one player from further down. */
  get rankingOtherList() {
    const { records, otherData, total } = this.answer ?? {}
    const last = otherData ?? ((total ?? 0) > 6 ? records?.[total! - 1] : null)
    return [...(records?.slice(3, 6) ?? []), ...(last ? [last] : [])]
  }

  /** The player's own row; `null` until it has loaded. If he has no place yet, it shows only his name and picture. */
  get myRanking() {
    const { id, username } = session.user
    if (id !== this._playerId) return null
    const { headImg, vipLevel } = locator.find('RootController').vipUserInfo ?? session.user
    const { playerData } = this.table?.answer ?? this.answer ?? {}
    return playerData ?? new RankingData({ playerId: id, username, headImg, vipLevel, hide: 0 })
  }

  /** Loads the ranking of the jackpot from the last visit. Most likely, the page will show that jackpot again. */
  preload() {
    const id = this._before[0]?.jackpotActivityId
    if (!id) return
    const page = this._page(id, 1)
    this._preloaded = { id, page: page.catch(() => this._page(id, 1)) }
    this._preloaded.page.catch(() => {})
  }

  /** Loads and shows the ranking of the jackpot `id`; if that is `null`, shows none. */
  async show(id: Id | null, isActive: boolean) {
    if (id !== this._id) {
      this.answer = null
      this.risen = []
      this.table = null
    }
    this._id = id
    this._isActive = isActive
    if (id) return this.load()
    this._newest.drop()
    this._preloaded = null
  }

  async load() {
    const id = this._id!
    if (!this.answer) this.viewState = ViewState.busy
    const playerId = session.user.id
    const early = this._preloaded?.id === id && this._preloaded.page
    this._preloaded = null
    try {
      await this._newest(early || this._page(id, 1), (answer) => {
        // Whether the answer is about this jackpot. If not, only the player's own row is used.
        const isOwn = answer.records?.[0]?.jackpotActivityId === id
        if (orderOf(answer) !== orderOf(this.answer)) this.round++
        this._playerId = playerId
        this.answer = isOwn ? answer : new RankingResponseData({ playerData: answer.playerData })
        this.viewState = isOwn ? ViewState.idle : ViewState.empty
        // Drops the complete ranking, because it holds an older version of the player's own row.
        this.table = null
        if (this._isActive && isOwn) this.fetchMarqueeData(answer)
      })
    } catch (error) {
      logger.log(LogLevel.w, `The ranking could not be loaded: ${String(error)}`)
      this.viewState = this.answer ? ViewState.idle : ViewState.error
    }
  }

  fetchMarqueeData(answer: RankingResponseData) {
    const rows = (answer.records ?? []).filter(({ playerId }) => playerId !== NOBODY)
    const before = this._before.filter(({ jackpotActivityId }) => jackpotActivityId === this._id)
    this.risen = getRisingOrNewItems(before, rows)
    void KxSharedPrefsUtil.setJson(SEEN, answer)
  }

  get rankingMarquee() {
    return marqueeText(this.risen.map((row) => [row, PLACES[(row.ranking ?? 0) - 1], row.betAmount]))
  }

  openTable() {
    const id = this._id!
    this.table = new PagedList<RankingData, RankingResponseData>(
      (page) => this._page(id, page),
      ({ playerId, ranking }) => ((playerId ?? 0) > 0 ? playerId : `#${ranking}`),
      ROWS,
    )
    return this.table
  }

  private _page = (id: Id, page: number) =>
    this._server.getBettingRanking(String(id), session.site.areaCurrency ?? '', page)
}
