import { HomeRepository } from '@/api/home/home_repository'
import type { MarqueeBean } from '@/api/home/marquee_bean'
import type { MyBetsBean } from '@/api/home/my_bets_bean'
import { UnReadCount } from '@/api/home/small_home_beans'
import type { TopBannerBean } from '@/api/home/top_banner_bean'
import { Controller } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { Application } from '@/session/application'
import { onPlayerReset } from '@/session/session'

const HAS_NOTICES = 'hasNotices'

/**
 * What the home page shows besides games: banners, the operator's notices in a scrolling line, bets of other players,
 * and the number of unread messages.
 */
export class HomeNotices extends Controller {
  readonly homeRepository = new HomeRepository()
  bannerList: TopBannerBean[] = []
  marqueeList: MarqueeBean[] = []
  /**
   * Whether space is kept for the scrolling notices while they load, so that the page doesn't jump. That is the case if
   * there were any at the last start.
   */
  isMarqueeDue = KxSharedPrefsUtil.getBool(HAS_NOTICES) ?? true
  /** `null` until they have loaded, as are the high bets. */
  allBetsList: MyBetsBean[] | null = null
  highBetsList: MyBetsBean[] | null = null
  unReadCountBean = new UnReadCount()

  private readonly _newestBanners = latest()
  private readonly _newestNotices = latest()
  private readonly _newestUnread = latest()

  override onInit() {
    this.own(onPlayerReset(() => this._forget()))
  }

  private _forget() {
    this._newestUnread.drop()
    this.unReadCountBean = new UnReadCount()
  }

  async getBannerList() {
    await this._newestBanners(this.homeRepository.getBannerList(), (banners) => (this.bannerList = banners))
  }

  async getMarqueeList() {
    try {
      await this._newestNotices(this.homeRepository.getMarqueeList(), (notices) => {
        this.marqueeList = notices
        void KxSharedPrefsUtil.setBool(HAS_NOTICES, this.marqueeContentList.length > 0)
      })
    } finally {
      this.isMarqueeDue = false
    }
  }

  /** The operator's scrolling notices, in the app's language. */
  get marqueeContentList() {
    const language = Application.languageCode()
    return this.marqueeList.flatMap(({ content }) =>
      (content ?? []).filter((entry) => entry.language === language),
    )
  }

  async getBetsList() {
    const { homeRepository } = this
    await Promise.all([
      homeRepository.getBetsCards('/api/web/card/selectAllCards').then((bets) => (this.allBetsList = bets)),
      homeRepository.getBetsCards('/api/web/card/selectHighCards').then((bets) => (this.highBetsList = bets)),
    ])
  }

  async unReadCount() {
    await this._newestUnread(this.homeRepository.unReadCount(), (counts) => (this.unReadCountBean = counts))
    return this.unReadCountBean
  }

  get unreadTotal() {
    const { noticeCount, messageCount } = this.unReadCountBean
    return Math.trunc((noticeCount ?? 0) + (messageCount ?? 0))
  }
  get hasUnread() {
    return this.unreadTotal > 0
  }
  get hasUnreadAttachment() {
    return (this.unReadCountBean.messageAttachmentCount ?? 0) > 0
  }
}
