/*
 * Posts one request per case through the shared client and checks the identity headers that go out
 * with it. They come from the session, so each case fills in its user and site first: a value of
 * the user wins over the site's, and that one over the default.
 */
import { expect, test } from 'vitest'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { HttpService } from './http_service'
import { useOperator } from './test_operator'

const sent = useOperator()

test.each([
  ['a guest, before the site is known', {}, {}, ['SG', '10', '1000', undefined]],
  ['a guest', {}, { areaCode: 'PH', tid: 11 }, ['PH', '11', '1000', undefined]],
  [
    'a player',
    { areaCode: 'BR', tid: 10, channel: 1440, token: 'abc' },
    { areaCode: 'PH', tid: 11 },
    ['BR', '10', '1440', 'abc'],
  ],
  ['a player without a channel', { areaCode: 'BR', tid: 10, token: 'abc' }, {}, ['BR', '10', '1000', 'abc']],
])('each request says who asks: %s', async (_, user, site, [areacode, tid, channel, token]) => {
  session.user = new UserModel(user)
  session.site = new HallPlatformBean(site)
  await HttpService.to.httpClient.post('/api/web/hall/platform')
  expect(sent.at(-1)!.headers).toMatchObject({
    areacode,
    tid,
    channel,
    sourcetype: 'Android',
    devicetype: 'app',
    ...(token && { token }),
  })
  // toMatchObject overlooks extra keys, so a guest needs this check that the header is absent and
  // not just empty.
  expect('token' in sent.at(-1)!.headers).toBe(Boolean(token))
})
