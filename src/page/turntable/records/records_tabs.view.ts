/*
 * Checks that the tabs don't claim an empty history while the request for the wins is still
 * pending.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { LotteryRecordsBean } from '@/api/turntable/turntable_records'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { TurntableState } from '../turntable_state'
import RecordsTabs from './records_tabs.vue'

test('a player reads that he has won nothing only once the server has said so', async () => {
  let answer = (_: LotteryRecordsBean) => {}
  // The promise runs its callback at once, so `answer` is already the resolver here, and the
  // request stays pending until the test calls it.
  vi.spyOn(TurntableRepository, 'queryLotteryRecords').mockReturnValue(new Promise((done) => (answer = done)))
  const state = new TurntableState()
  void state.lists.lotteryRecords.load()
  const { container } = await render(RecordsTabs, { props: { state } })
  expect(container.textContent).not.toContain('No Record')
  answer(new LotteryRecordsBean({ records: [] }))
  await expect.poll(() => container.textContent).toContain('No Record')
})
