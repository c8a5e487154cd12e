import { expect, test, vi } from 'vitest'
import { VipProgressExperienceRewardVOList, VipProgressLevelDetailVOList } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { Redemption } from './redemption'

test('who has left the page hears that the experience has been added', async () => {
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.spyOn(VipRepository, 'fetchExpValue').mockResolvedValue(null)
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  const award = new VipProgressExperienceRewardVOList({ redeemExperience: '250', wealCode: 'A' })
  const levels = [new VipProgressLevelDetailVOList({ vipProgressExperienceRewardVOList: [award] })]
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
  expect(told).toHaveBeenCalledExactlyOnceWith('\u2066+250EXP\u2069')
})
