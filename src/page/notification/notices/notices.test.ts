/*
 * Sends the request to a local port where no operator is expected to answer, so it fails.
 * `noticeReadAll` must then handle the error itself, with exactly one toast, and not reject.
 */
import { expect, test, vi } from 'vitest'
import { ReportEvent } from '@/api/report/report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { useOperator } from '@/network/test_operator'
import { settings } from '@/platform/settings'
import { Notices } from './notices'

useOperator()

test('the player reads an error if marking all as read fails', async () => {
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  const told = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  settings.server = 'http://localhost:1'
  await new Notices().noticeReadAll()
  expect(told).toHaveBeenCalledOnce()
})
