import { redeemableAt } from '@/api/vip/vip_progress'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { attempt } from '@/network/attempt'
import { watchPlayer } from '@/session/session'
import { flyExperience } from './levels/fly_experience'
import type { VipPageController } from './vip_page_controller'

/** Outlasts the page: a redemption may still be on its way when the player comes back. */
const runOnce = oneAtATime()

/** Adds the experience that was granted at a level, once the server has done so. */
export class Redemption extends Controller {
  constructor(private readonly _page: VipPageController) {
    super()
  }

  get isBusy() {
    return runOnce.busy
  }

  /** The experience flies from the badge that was tapped into the bar of the player's level. */
  redeem(index: number, badge: Element) {
    return runOnce(async () => {
      const { vip } = this._page
      const level = vip.levels[index]
      const amount = redeemableAt(level)
      if (!level || amount < 1) return
      vip.resetTotalExp()
      const experience = Number(vip.userInfo.experience ?? 0)
      const codes = (level.vipProgressExperienceRewardVOList ?? []).map(({ wealCode }) => wealCode ?? '')
      const isSamePlayer = watchPlayer()
      const refresh = () => Promise.all([vip.fetchUserInfo(), vip.fetExperienceProgress()])
      const ending = await attempt({
        key: `experience ${codes.join()}`,
        send: () => VipRepository.fetchExpValue(codes.map((wealCode) => ({ wealCode }))),
        isDone: () => this._isAdded(codes, experience + amount),
        onDone: async (isLate) => {
          const from = badge.getBoundingClientRect()
          level.vipProgressExperienceRewardVOList = []
          // Later the badge may be gone, and the player has read that he will be told.
          if (this.isClosed || isLate) KxToastWidget.showSuccess(`\u2066+${amount}EXP\u2069`)
          else await this._celebrate(from)
          if (!isSamePlayer()) return
          // The server may have told the new sum meanwhile.
          if (Number(vip.userInfo.experience ?? 0) < experience + amount) vip.updateLevelExpValue(amount)
          await refresh()
          if (!isLate) this._page.selectedLevel = vip.currentlevel
        },
      })
      if (ending !== 'done' && isSamePlayer()) await refresh()
    })
  }

  /** An award that is no longer offered may also have ended. */
  private async _isAdded(codes: string[], sum: number) {
    const [{ vipProgressLevelDetailVOList }, { experience }] = await Promise.all([
      VipRepository.fetExperienceProgress(),
      VipRepository.fetchUserInfo(),
    ])
    const waiting = (vipProgressLevelDetailVOList ?? []).flatMap(
      (level) => level.vipProgressExperienceRewardVOList ?? [],
    )
    return Number(experience) >= sum && !waiting.some(({ wealCode }) => codes.includes(wealCode ?? ''))
  }

  private async _celebrate(from: DOMRect) {
    const { vip, swiperController } = this._page
    await swiperController.move(vip.currentlevel)
    const bar = document.querySelector<HTMLProgressElement>('.level-card.current progress')
    if (bar) await flyExperience(from, bar)
  }
}
