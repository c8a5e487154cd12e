/*
 * Renders JackpotTab in a browser against a mocked JackpotRepository with three jackpots, whose
 * rankings come at once, late or not at all. The test switches tabs faster than the late answer
 * comes, to prove that a ranking stays with its own jackpot and that a failed one offers a button.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { JackpotListBean, RankingData, RankingResponseData } from '@/api/jackpot/jackpot_bean'
import { JackpotRepository } from '@/api/jackpot/jackpot_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { JackpotController } from '@/page/jackpot/jackpot_controller'
import JackpotTab from './jackpot_tab.vue'

/**
 * Registered below as HomeController with nothing but a `lobbyBean`; the cast to `never` gets it
 * past the type check.
 */
class Home extends Controller {
  lobbyBean = {}
}

afterEach(() => locator.clear())

test('each jackpot shows its own ranking, even a late one, or a retry button', async () => {
  const { prototype: server } = JackpotRepository
  const activities = ['Daily', 'Weekly', 'Broken'].map(
    (name, i) => new JackpotListBean({ id: i + 1, name, type: 1 }),
  )
  vi.spyOn(server, 'jackpotList').mockResolvedValue(activities)
  vi.spyOn(server, 'getBettingRanking').mockImplementation(async (id) => {
    // Weekly takes 300 ms, which leaves time to select Daily again before it answers.
    await new Promise((done) => setTimeout(done, id === '2' ? 300 : 0))
    if (id === '3') throw new Error('no answer')
    return new RankingResponseData({ records: [new RankingData({ username: `Leader ${id}`, hide: 0 })] })
  })
  locator.put('HomeController', () => new Home() as never)
  locator.put('JackpotController', () => new JackpotController(), 'home')
  await render(JackpotTab)

  await expect.element(page.getByText('Leader 1')).toBeVisible()
  await page.getByRole('tab', { name: 'Weekly' }).click()
  await expect.element(page.getByText('Leader 1')).not.toBeInTheDocument()
  await page.getByRole('tab', { name: 'Daily' }).click()
  // Outlasts those 300 ms. Checking earlier would pass even if the Weekly answer replaced Leader 1
  // afterwards.
  await new Promise((done) => setTimeout(done, 400))
  await expect.element(page.getByText('Leader 1')).toBeVisible()

  await page.getByRole('tab', { name: 'Broken' }).click()
  await expect.element(page.getByRole('button', { name: 'Reconnect' })).toBeVisible()
})
