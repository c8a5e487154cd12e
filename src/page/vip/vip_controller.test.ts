import { expect, test, vi } from 'vitest'
import { VipExperienceBean, VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { VipController } from './vip_controller'

class Root extends Controller {
  vipUserInfo = new VipUserInfoBean()
}

test('an answer without levels is a failure, and doesn’t remove the loaded levels', async () => {
  locator.put('RootController', () => new Root() as never)
  const vip = new VipController()
  const answer = (levels: object[]) =>
    vi
      .spyOn(VipRepository, 'fetExperienceProgress')
      .mockResolvedValueOnce(VipExperienceBean.fromJson({ vipProgressLevelDetailVOList: levels }))
  const seen = []
  for (const levels of [[], [{}, {}], []]) {
    answer(levels)
    await vip.fetExperienceProgress()
    seen.push([vip.viewState, vip.levels.length])
  }
  expect(seen).toEqual([
    [ViewState.error, 0],
    [ViewState.idle, 2],
    [ViewState.idle, 2],
  ])
})
