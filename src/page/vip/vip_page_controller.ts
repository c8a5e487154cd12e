import { redeemableAt } from '@/api/vip/vip_progress'
import { SwiperController } from '@/common/carousel/index_controller'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { ScrollPosition } from '@/kernel/scroll'
import { session } from '@/session/session'
import { Redemption } from './redemption'

declare module '@/kernel/locator' {
  interface Controllers {
    VipPageController: VipPageController
  }
}

/** After scrolling down more pixels than this, the player can't swipe the level cards until he is back at the top. */
const HOLD = 50

/** Which level the VIP page shows, and how far its list is scrolled. */
export class VipPageController extends Controller {
  readonly vip = locator.find('VipController')
  /** The level that the player has picked; `null` follows his own level. */
  private _chosenLevel: number | null = null
  readonly swiperController = new SwiperController()
  readonly redemption = this.part(new Redemption(this))

  readonly list = new ScrollPosition()
  listScrolled = false
  /** Shows a balloon that says how much the player must bet for one experience point. */
  showBalloon = false

  get selectedLevel() {
    return this._chosenLevel ?? this.vip.currentlevel
  }
  set selectedLevel(level) {
    this._chosenLevel = level === this.vip.currentlevel ? null : level
  }

  /** Whether the player has a personal concierge. Guests and new players have none. */
  get hasConcierge() {
    return session.isLoggedIn && this.vip.currentlevel >= 1
  }

  override onInit() {
    // Chooses a level before the page shows them, so that they don't move under the player's finger.
    this.watch(
      () => this.vip.viewState === ViewState.idle,
      (isKnown) => isKnown && this._showReward(),
      { immediate: true, flush: 'sync' },
    )
    this.watch(
      () => session.user.token,
      () => void this.load(),
      { immediate: true },
    )
    this.watch(
      () => this.list.offset,
      (offset) => {
        this.showBalloon = false
        if (offset > HOLD) this.listScrolled = true
        else if (offset <= 0) this.listScrolled = false
      },
      { flush: 'sync' },
    )
  }

  override onReturn() {
    this.vip.load()
  }

  /** Loads the levels. If there are new points to redeem, shows their level, unless the player has picked another. */
  async load() {
    const { vip, _chosenLevel: chosen } = this
    await Promise.all([vip.fetchUserInfo(), vip.fetExperienceProgress()])
    if (this._chosenLevel === chosen) this._showReward()
  }

  /** Shows a level with points to redeem. If there is none, shows the player's own. */
  private _showReward() {
    const { levels, currentlevel } = this.vip
    const withAwards = levels.findIndex((level) => redeemableAt(level) >= 1)
    this.selectedLevel = withAwards < 0 ? currentlevel : withAwards
  }

  tapCard() {
    this.vip.resetTotalExp()
    this.list.animateTo(0)
  }
}
