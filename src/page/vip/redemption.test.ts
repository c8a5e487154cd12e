import { expect, test, vi } from 'vitest'
import {
  VipExperienceBean,
  VipProgressExperienceRewardVOList,
  VipProgressLevelDetailVOList,
  VipUserInfoBean,
} from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { Redemption } from './redemption'

test.each([['what was added', true, '\u2066+250EXP\u2069']])(
  'a player who has left the page reads %s',
  async (_, isWaiting, text) => {
    vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
    vi.spyOn(VipRepository, 'fetchExpValue').mockResolvedValue(null)
    const told = vi.fn()
    vi.spyOn(KxToastWidget, 'showSuccess').mockImplementation(told)
    vi.spyOn(KxToastWidget, 'showWarning').mockImplementation(told)
    const award = new VipProgressExperienceRewardVOList({ redeemExperience: '250', wealCode: 'A' })
    const levels = [new VipProgressLevelDetailVOList({ vipProgressExperienceRewardVOList: [award] })]
    const now = new VipExperienceBean({ vipProgressLevelDetailVOList: isWaiting ? levels : [] })
    vi.spyOn(VipRepository, 'fetExperienceProgress').mockResolvedValue(now)
    vi.spyOn(VipRepository, 'fetchUserInfo').mockResolvedValue(new VipUserInfoBean({ experience: '250' }))
    const nothing = () => {}
    const vip = {
      levels,
      userInfo: {},
      resetTotalExp: nothing,
      updateLevelExpValue: nothing,
      fetchUserInfo: nothing,
      fetExperienceProgress: nothing,
    }
    const redemption = new Redemption({ vip } as never)
    startController(redemption)
    const added = redemption.redeem(0, { getBoundingClientRect: nothing } as never)
    closeController(redemption)
    await added
    expect(told).toHaveBeenCalledExactlyOnceWith(text)
  },
)
