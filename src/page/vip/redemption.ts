import { redeemableAt } from '@/api/vip/vip_progress'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { attempt } from '@/network/attempt'
import { withRetries } from '@/network/with_retries'
import { watchPlayer } from '@/session/session'
import { flyExperience } from './levels/fly_experience'
import type { VipPageController } from './vip_page_controller'

/** Shared by all visits of the page: a redemption may still be running when the player reopens it. */
const runOnce = oneAtATime()

/** Redeems the experience points that the player has received for a VIP level. */
export class Redemption extends Controller {
  constructor(private readonly _page: VipPageController) {
    super()
  }

  get isBusy() {
    return runOnce.busy
  }

  /** Redeems the points of a level. They fly from the tapped badge to the player's progress bar. */
  redeem(index: number, badge: Element) {
    return runOnce(async () => {
      const { vip } = this._page
      const level = vip.levels[index]
      const amount = redeemableAt(level)
      if (!level || amount < 1) return
      vip.resetTotalExp()
      const experience = Number(vip.userInfo?.experience ?? 0)
      const codes = (level.vipProgressExperienceRewardVOList ?? []).map(({ wealCode }) => wealCode ?? '')
      const isSamePlayer = watchPlayer()
      const refresh = () => Promise.all([vip.fetchUserInfo(), vip.fetExperienceProgress()])
      const ending = await attempt({
        key: `experience ${codes.join()}`,
        // Each code adds its points only once, so a request whose response got lost can be repeated.
        send: () => withRetries(() => VipRepository.fetchExpValue(codes.map((wealCode) => ({ wealCode })))),
        onDone: async (isLate) => {
          const from = badge.getBoundingClientRect()
          level.vipProgressExperienceRewardVOList = []
          // If the page has closed or the answer is late, a toast replaces the animation.
          if (this.isClosed || isLate) KxToastWidget.showSuccess(`\u2066+${amount}EXP\u2069`)
          else await this._celebrate(from)
          if (!isSamePlayer()) return
          // Adds the points, unless the server has already sent the new total.
          if (Number(vip.userInfo?.experience ?? 0) < experience + amount) vip.updateLevelExpValue(amount)
          await refresh()
          if (!isLate) this._page.selectedLevel = vip.currentlevel
        },
      })
      if (ending !== 'done' && isSamePlayer()) await refresh()
    })
  }

  private async _celebrate(from: DOMRect) {
    const { vip, swiperController } = this._page
    await swiperController.move(vip.currentlevel)
    const bar = document.querySelector<HTMLProgressElement>('.level-card.current progress')
    if (bar) await flyExperience(from, bar)
  }
}
