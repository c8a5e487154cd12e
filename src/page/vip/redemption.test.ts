import { expect, test, vi } from 'vitest'
import { VipProgressExperienceRewardVOList, VipProgressLevelDetailVOList } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { Redemption } from './redemption'

test('a player who has left the page reads what was added', async () => {
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  vi.spyOn(VipRepository, 'fetchExpValue').mockResolvedValue(null)
  const told = vi.spyOn(KxToastWidget, 'showSuccess').mockReturnValue()
  const award = new VipProgressExperienceRewardVOList({ redeemExperience: '250', wealCode: 'A' })
  const nothing = () => {}
  const vip = {
    levels: [new VipProgressLevelDetailVOList({ vipProgressExperienceRewardVOList: [award] })],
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
