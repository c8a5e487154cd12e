/*
 * Checks which rows a `RecordList` shows while requests overlap, and which days it asks for after
 * midnight. Both tests replace the `fetch` of the deposits kind. The first holds each answer back
 * until the test releases it; the second notes the end of the requested days.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { DepositRecords } from '@/api/wallet/wallet_records_entity'
import { recordTime } from '@/common/dates/date_texts'
import type { Paged } from '@/common/lists/paged_list'
import { type AnyRecord, KINDS, RecordList } from './record_list'

afterEach(() => void vi.useRealTimers())

test('late answers to older filters are ignored, and the old rows stay until the newest has loaded', async () => {
  const answers = new Map<number, () => void>()
  const fetch = (_: number, status: number) =>
    new Promise<Paged<AnyRecord>>((done) => {
      const records = [new DepositRecords({ orderNumber: `of status ${status}` })]
      // A later request with the same status replaces this entry, so the last `shown(1)` answers
      // the newer of the two.
      answers.set(status, () => done({ records }))
    })
  const deposits = new RecordList({ ...KINDS[0]!, fetch })
  const shown = async (status: number) => {
    answers.get(status)!()
    await new Promise((done) => setTimeout(done))
    return deposits.list.rows.map((record) => (record as DepositRecords).orderNumber)
  }

  deposits.open()
  expect(await shown(0)).toEqual(['of status 0'])
  deposits.choose({ status: 1 })
  deposits.choose({ status: 2 })
  expect([await shown(1), deposits.isWaiting]).toEqual([['of status 0'], true])
  expect([await shown(2), deposits.isWaiting]).toEqual([['of status 2'], false])

  // Status 1 is the newest request here although 3 answers last: the order of the requests counts,
  // not that of the answers.
  deposits.choose({ status: 3 })
  deposits.choose({ status: 1 })
  await shown(1)
  expect(await shown(3)).toEqual(['of status 1'])
})

test('a list that is open at midnight includes the new day when it reloads', async () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 23, 30) })
  const days: string[] = []
  const fetch = async (_: number, __: number, { endTime }: { endTime: string }) => {
    days.push(endTime)
    return { records: [new DepositRecords({ orderNumber: '1' })] }
  }
  const deposits = new RecordList({ ...KINDS[0]!, fetch })
  await deposits.load()
  vi.setSystemTime(new Date(2027, 0, 1))
  deposits.renew()
  // One second before the given January day starts: `end(1)` is 31 December, 23:59:59, and
  // `end(2)` is 1 January, 23:59:59.
  const end = (day: number) => recordTime(+new Date(2027, 0, day) - 1000)
  expect(days).toEqual([end(1), end(2)])
})
