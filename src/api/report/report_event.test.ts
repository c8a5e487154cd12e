import { expect, test, vi } from 'vitest'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ReportEvent } from './report_event'

const sent = useOperator()
vi.stubGlobal('navigator', { userAgent: 'Android 13', language: 'in-ID', onLine: true })

test('an event reaches the operator, its own fields after the common ones; a guest sends none', async () => {
  await ReportEvent.submit('lobby_into')
  expect(sent).toEqual([])

  session.user = new UserModel({ id: 7, token: 'abc', areaCode: 'PH', mobileArea: '63' })
  await ReportEvent.submit('wallet_click', { arg: { page: 'Página', type: 'tab' } })
  await vi.waitFor(async () => {
    const [event] = (await HttpService.to.httpClient.get('/operator/events')).data.data as object[]
    expect(event).toMatchObject({ event_name: 'wallet_click', account_id: 7, language: 'id', is_login: true })
    expect(Object.entries(event!).slice(13)).toEqual([
      ['type', 'tab'],
      ['zone_offset', expect.any(Number)],
      ['network_type', 'none'],
      ['screen_height', 812],
      ['screen_width', 375],
      ['system_language', 'id'],
      ['page', 'Página'],
    ])
  })
})

test.each([
  [-330, 5],
  [210, -3],
  [0, 0],
])('an offset of %i minutes counts whole hours', (minutes, hours) => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(minutes)
  expect(ReportEvent.getTimeZoneOffset()).toBeCloseTo(hours)
})
