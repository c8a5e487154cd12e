import { expect, test, vi } from 'vitest'
import { VipExperienceBean, VipUserInfoBean } from '@/api/vip/vip_beans'
import { VipRepository } from '@/api/vip/vip_repository'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { VipController } from './vip_controller'

class Root extends Controller {
  vipUserInfo = null
}
locator.put('RootController', () => new Root() as never)

test('an answer without levels is a failure, and doesn’t remove the loaded levels', async () => {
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

test("a player's levels show together with his own progress, and not as if he had none", async () => {
  session.user = new UserModel({ id: 7, token: 'token' })
  const levels = VipExperienceBean.fromJson({ vipProgressLevelDetailVOList: [{}] })
  vi.spyOn(VipRepository, 'fetExperienceProgress').mockResolvedValue(levels)
  const account = vi.spyOn(VipRepository, 'fetchUserInfo').mockRejectedValueOnce(new Error('offline'))
  const vip = new VipController()
  await vip.fetExperienceProgress()
  const seen = [vip.viewState]
  await vip.fetchUserInfo()
  seen.push(vip.viewState)
  account.mockResolvedValueOnce(new VipUserInfoBean({ vipLevel: 3 }))
  const isLoaded = vip.fetchUserInfo()
  seen.push(vip.viewState)
  await isLoaded
  expect([...seen, vip.viewState]).toEqual([ViewState.busy, ViewState.error, ViewState.busy, ViewState.idle])
})
