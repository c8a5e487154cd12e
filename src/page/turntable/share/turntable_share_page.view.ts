import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { TurntableInfo } from '@/api/turntable/turntable_info'
import { Controller } from '@/kernel/controller'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { TurntableState } from '../turntable_state'
import TurntableSharePage from './turntable_share_page.vue'

const ask = vi.fn<() => Promise<TurntableInfo>>()

beforeAll(() => {
  class Player extends Controller {
    fetchAccountInfo = async () => true
    getInviteCode = () => 'ANN1'
  }
  class Wheel extends Controller {
    state = new TurntableState()
    /**
     * If `ask` rejects or stays pending, the assignment never happens and round 1 remains in the
     * state.
     */
    refresh = async () => void (this.state.turntableInfo = await ask())
  }
  locator.put('UserService', () => new Player() as never)
  locator.put('TurntableController', () => new Wheel() as never)
})

test.each([
  ['that runs when it is shared', 2, async () => new TurntableInfo({ taskPushId: 2 })],
  ['that is known, if the server can’t be asked', 1, () => Promise.reject(new Error('offline'))],
  ['that is known, if the server doesn’t answer', 1, () => new Promise<never>(() => {})],
])('an invitation names the round %s', async (_, round, answer) => {
  ask.mockImplementation(answer)
  vi.spyOn(console, 'error').mockReturnValue()
  locator.find('TurntableController').state.turntableInfo = new TurntableInfo({ taskPushId: 1 })
  // Clears earlier calls, because two cases expect round 1 and the second could otherwise pass on
  // the link of the first.
  const share = vi
    .spyOn(navigator, 'sheet')
    .mockClear()
    .mockReturnValue({ layer: null } as never)
  await render(Layers)
  const { layer } = navigator.to(TurntableSharePage)
  await page.getByRole('button', { name: 'Share Link' }).click()
  // Read anew at each poll; before the sheet opens it gives 'undefined', which doesn't match.
  // Decoding restores the quotes of the JSON in the link.
  const link = () => decodeURIComponent(String(share.mock.lastCall?.[1]!.link))
  await expect.poll(link).toContain(`"taskId":${round}`)
  layer.close()
})
