/*
 * Checks that the wallet keeps the answer to its newest balance request, even when an older answer
 * arrives later. The HTTP service registered here holds each `getWalletInfo` request open, so the
 * test decides when and in which order they are answered.
 */
import { expect, test, vi } from 'vitest'
import { HomeReportEvent } from '@/api/home/home_report_event'
// Imported in advance: the wallet imports this file only when needed, which may take too long for this test.
import '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { tellOwners } from '@/network/pushes'
import { ResponseModel } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import './feature'

test('a push about a balance sends a new request, even while an older one is pending', async () => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockReturnValue(undefined)
  const requests: ((wallet: string) => void)[] = []
  class Http extends Controller {
    httpClient = {
      request: (_method: string, path: string) =>
        new Promise((done) => {
          const answer = (wallet: string) => new ResponseModel(200, { code: 0, data: [{ wallet }] })
          // Requests to other paths stay pending for good, so they can't affect the result.
          if (path.endsWith('getWalletInfo')) requests.push((wallet) => done(answer(wallet)))
        }),
    }
  }
  locator.put('HttpService', () => new Http() as never)
  session.user = new UserModel({ id: 7, token: 'token' })

  const { state } = locator.find('WalletController')
  await vi.waitFor(() => expect(requests).toHaveLength(1))
  tellOwners('push_balance_coins', {})
  await vi.waitFor(() => expect(requests).toHaveLength(2))
  // The request sent after the push is answered first, with 20. The late 10 belongs to the request
  // from before the push, so it must not replace the 20.
  requests[1]!('20')
  requests[0]!('10')
  await vi.waitFor(() => expect(state.walletList[0]?.wallet).toBe('20'))
})
