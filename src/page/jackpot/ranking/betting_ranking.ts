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

/** The ranking that was last seen. */
const SEEN = 'jackpot_ranking'
const ROWS = 10
const PLACES = 'first second Third Fourth Fifth Sixth Seventh Eighth Ninth Tenth'
  .split(' ')
  .map((place, i): Feat => [`reached_ranking_jackpot_${place}_place_bet`, `No.${i + 1}`])

const seenBefore = () =>
  KxSharedPrefsUtil.getJson(SEEN, (json) => RankingResponseData.fromJson(json))?.records ?? []

const orderOf = (answer: RankingResponseData | null) =>
  answer?.records?.map(({ playerId }) => playerId).join()

/** Those who are new in a ranking, or stand higher than before. */
export function getRisingOrNewItems(before: RankingData[], now: RankingData[]) {
  const places = new Map(before.map(({ playerId, ranking }) => [playerId, ranking ?? Infinity]))
  return now.filter(({ playerId, ranking }) => (ranking ?? Infinity) < (places.get(playerId) ?? Infinity))
}

/** How the players stand by their bets in the current activity. */
export class BettingRanking extends Controller {
  viewState = ViewState.busy
  /** The first page. */
  answer: RankingResponseData | null = null
  /** How often players have changed places: each time, the ranking plays in anew. */
  round = 0
  /** Who has risen since the app was last here. */
  risen: RankingData[] = []
  /** The whole table, from page to page. */
  table: PagedList<RankingData, RankingResponseData> | null = null

  private readonly _newest = latest()
  private readonly _before = seenBefore()
  private _early: { id: Id; page: Promise<RankingResponseData> } | null = null
  private _id: Id | null = null
  private _isActive = true

  constructor(private readonly _server: JackpotRepository) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this._early = null
      for (const answer of [this.answer, this.table?.answer]) if (answer) answer.playerData = null
    })
    // What a guest has asked for doesn't tell the player's place.
    EventBusUtils.listen({ login: () => (this._early = null) })
  }

  get rankingTopList() {
    return this.answer?.records?.slice(0, 3) ?? []
  }

  /** The next three, and one that stands further down. */
  get rankingOtherList() {
    const { records, otherData, total } = this.answer ?? {}
    const last = otherData ?? ((total ?? 0) > 6 ? records?.[total! - 1] : null)
    return [...(records?.slice(3, 6) ?? []), ...(last ? [last] : [])]
  }

  /** The player's own place; without one, still the player. */
  get myRanking() {
    const { id, username } = session.user
    const { headImg, vipLevel } = locator.find('RootController').vipUserInfo
    const { playerData } = this.table?.answer ?? this.answer ?? {}
    return playerData ?? new RankingData({ playerId: id, username, headImg, vipLevel, hide: 0 })
  }

  /** Whoever comes back most likely finds the same activity: its ranking comes along with the list of activities. */
  askEarly() {
    const id = this._before[0]?.jackpotActivityId
    if (!id) return
    const page = this._page(id, 1)
    this._early = { id, page: page.catch(() => this._page(id, 1)) }
    this._early.page.catch(() => {})
  }

  /** Ends when it stands. */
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
    this._early = null
  }

  async load() {
    const id = this._id!
    if (!this.answer) this.viewState = ViewState.busy
    const early = this._early?.id === id && this._early.page
    this._early = null
    try {
      await this._newest(early || this._page(id, 1), (answer) => {
        // What the server says of another activity is of no use here.
        const isOwn = answer.records?.[0]?.jackpotActivityId === id
        if (orderOf(answer) !== orderOf(this.answer)) this.round++
        this.answer = isOwn ? answer : new RankingResponseData({ playerData: answer.playerData })
        this.viewState = isOwn ? ViewState.idle : ViewState.empty
        // What it says of the player is older.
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
