/*
 * Checks the limits of `announcementStatusAt()`, then takes a `Maintenance` from its notice
 * through its beginning to its cancellation. A fake clock drives the real timer, while spies
 * replace the server's answer, the snackbar and the navigator.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  AnnouncementBean,
  AnnouncementRepository,
  AnnouncementStatus,
} from '@/api/root/announcement_repository'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { navigator } from '@/kernel/navigator'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { announcementStatusAt } from './announcement_status'
import { Maintenance } from './maintenance'

afterEach(() => vi.useRealTimers())

// The comparisons are strict: a `beginTime` of 100 hasn't come yet at 100, and an `endTime` of 100
// hasn't passed.
test.each([
  [{}, 'none'],
  [{ noticeTime: 200, beginTime: 300, endTime: 400 }, 'none'],
  [{ beginTime: 300, endTime: 400 }, 'noticed'],
  [{ noticeTime: 50, beginTime: 100, endTime: 400 }, 'noticed'],
  [{ endTime: 400 }, 'started'],
  [{ beginTime: 50, endTime: 100 }, 'started'],
  [{ beginTime: 50, endTime: 99 }, 'ended'],
] as const)('at 100, a maintenance with %o is: %s', (times, status) => {
  expect(announcementStatusAt(100, new AnnouncementBean(times))).toBe(AnnouncementStatus[status])
})

test('a maintenance is announced once a minute, and covers the app until it ends', async () => {
  // 0.4 s past a full second, so the first tick comes after 600 ms, at 1_000_001.
  vi.useFakeTimers({ now: 1_000_000_400 })
  const say = vi.spyOn(KxShowSnackbar, 'showSnackbarMoreText').mockReturnValue()
  const clear = vi.spyOn(navigator, 'backUntil').mockReturnValue()
  const fetch = vi
    .spyOn(AnnouncementRepository, 'announcementGetInfo')
    .mockResolvedValue(new AnnouncementBean({ beginTime: 1_000_091, endTime: 1_003_693 }))
  session.site = new HallPlatformBean({ platformName: 'Kelvo' })

  const maintenance = new Maintenance()
  await maintenance.announcementGetInfo()
  await vi.advanceTimersByTimeAsync(90_000)
  // At 1_000_001, 90 s are left: floor(90 / 60) + 1 = 2. The next notice comes 61 s later with 29
  // s left, which gives 1.
  expect(say.mock.calls.map(([, text]) => /in (\d) minutes/.exec(text)?.[1])).toEqual(['2', '1'])
  expect(clear).not.toHaveBeenCalled()

  // The status changes at 1_000_092; at 1_000_093, 3600 s remain.
  await vi.advanceTimersByTimeAsync(3000)
  expect(clear).toHaveBeenCalledExactlyOnceWith('/root')
  expect(maintenance.announcementStatus).toBe(AnnouncementStatus.started)
  expect(maintenance.announcementCountdown).toBe('01:00:00')

  fetch.mockResolvedValue(null)
  // Long enough to include the next reload, which is due once the last is more than 60 s old.
  await vi.advanceTimersByTimeAsync(61_000)
  expect(maintenance.announcementStatus).toBe(AnnouncementStatus.none)
  expect(vi.getTimerCount()).toBe(0)
})
