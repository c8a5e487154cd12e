/*
 * Checks `newestAddress()`, which reloads the deposit address before it is copied. Each case
 * starts with TX1 on the screen and lets the mocked server answer in its own way. Then the test
 * compares the returned address, the one on the screen and the number of messages.
 */
import { expect, test, vi } from 'vitest'
import { ReportEvent } from '@/api/report/report_event'
import { ChannelListBean, WalletFaitSelBean, WalletRechargeBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { CurrentPageEnum } from '../current_page'
import { CryptoNetworks } from './crypto_networks'
import { DepositState } from './deposit_state'

const error = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
const warning = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
vi.spyOn(ReportEvent, 'submit').mockResolvedValue()

const SEEN = { payUrl: 'TX1', minRecharge: '5' }
const refused = new NotSuccessException(500, 'closed')

// `copied` and `shown` differ only after a logout: TX1 stays on the screen, but nothing may be
// copied. A refusal clears both, while an unanswered request leaves the old address usable. A new
// minimum alone also brings a message.
test.each<[string, answer: () => Promise<object>, copied: string | null, shown: string | null, told: number]>(
  [
    ['is still right', async () => SEEN, 'TX1', 'TX1', 0],
    ['has changed', async () => ({ ...SEEN, payUrl: 'TX2' }), 'TX2', 'TX2', 1],
    ['takes no small sums any more', async () => ({ ...SEEN, minRecharge: '50' }), 'TX1', 'TX1', 1],
    ['is closed', () => Promise.reject(refused), null, null, 1],
    ['can not be confirmed', () => Promise.reject(new Error('no answer')), 'TX1', 'TX1', 0],
    [
      'belongs to a player who has logged out',
      async () => {
        // Replaces the player while the request is running, so the check after it fails although
        // the address is unchanged.
        session.user = new UserModel({ token: 'other' })
        return SEEN
      },
      null,
      'TX1',
      0,
    ],
  ],
)('an address is reloaded when it is copied: it %s', async (_, answer, copied, shown, told) => {
  // The spies are shared by all cases, so calls from earlier ones would be counted too.
  for (const spy of [error, warning]) spy.mockClear()
  const state = new DepositState()
  const network = new WalletFaitSelBean({ network: 'TRX', list: [new ChannelListBean({ id: 1 })] })
  state.crypto.cryptoDepositList = [network]
  // Without a chosen network, `newestAddress()` returns null before it asks the server.
  state.crypto.selectNetwork(network)
  state.crypto.show(new WalletRechargeBean(SEEN))
  const pages = { currency: 'USDT', state: { currentPage: CurrentPageEnum.deposit_crypto } }
  vi.spyOn(WalletRepository, 'recharge').mockImplementation(
    async () => new WalletRechargeBean(await answer()),
  )

  expect(await new CryptoNetworks(pages as never, state).newestAddress()).toBe(copied)
  expect(state.crypto.cryptoRechargeInfo.payUrl).toBe(shown)
  expect(error.mock.calls.length + warning.mock.calls.length).toBe(told)
})
