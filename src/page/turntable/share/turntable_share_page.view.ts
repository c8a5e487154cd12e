import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { TurntableInfo } from '@/api/turntable/turntable_info'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { TurntableState } from '../turntable_state'
import TurntableSharePage from './turntable_share_page.vue'

test('an invitation names the round that runs when it is shared', async () => {
  class Player extends Controller {
    fetchAccountInfo = async () => true
    getInviteCode = () => 'ANN1'
  }
  class Wheel extends Controller {
    state = new TurntableState()
    refresh = async () => void (this.state.turntableInfo = new TurntableInfo({ taskPushId: 2 }))
  }
  locator.put('UserService', () => new Player() as never)
  locator.put('TurntableController', () => new Wheel() as never)
  const { state } = locator.find('TurntableController')
  state.turntableInfo = new TurntableInfo({ taskPushId: 1 })
  const share = vi.spyOn(navigator, 'sheet').mockReturnValue({ layer: null } as never)
  await render(Layers)
  navigator.to(TurntableSharePage)
  await page.getByRole('button', { name: 'Share Link' }).click()
  await vi.waitFor(() => expect(share).toHaveBeenCalledOnce())
  expect(decodeURIComponent(String(share.mock.lastCall![1]!.link))).toContain('"taskId":2')
})
