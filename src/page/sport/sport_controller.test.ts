/*
 * Checks which provider of sports bets `SportController` opens, with the requests for lists,
 * details and logins stubbed. The stubs turn a provider into an id and the id into an address, so
 * the address in the state tells which provider is open. Each test gets a new controller and
 * starts with a logged-in player.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { GameDetailBean, GameLoginBean, SportListBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { SportRepository } from '@/api/game/sport_repository'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { preferencesStore } from '@/platform/stores'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { SportController } from './sport_controller'

class Wallet extends Controller {
  state = { selectedCurrency: 'usd' }
}
const detail = vi.spyOn(GameRepository, 'getGameDetail')
const login = vi.spyOn(GameRepository, 'getGameLogin')

let sports: SportController
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(preferencesStore, 'set').mockResolvedValue()
  const providers = [
    new SportListBean({ sort: 1, tripartiteName: 'BTI Sport' }),
    new SportListBean({ sort: 5, tripartiteName: 'Digitain Sport' }),
  ]
  // Returns a new array for each call, so that reordering one result can't affect the next.
  vi.spyOn(SportRepository.prototype, 'getSportList').mockImplementation(async () => [...providers])
  vi.spyOn(SportRepository.prototype, 'gameStatusCheck').mockResolvedValue(null)
  vi.spyOn(GameRepository, 'gameConfig').mockResolvedValue(['EUR'])
  // A slug that starts with `bti` gets the id 1 and others get 2, so BTI ends in `/1` and Digitain
  // in `/2`.
  detail.mockImplementation(async (slug) => new GameDetailBean({ baseId: slug.startsWith('bti') ? 1 : 2 }))
  login.mockImplementation(async (_, id) => new GameLoginBean({ url: `https://sports.test/${id}` }))
  session.user = new UserModel({ id: 7, token: 'token' })
  locator.put('WalletController', () => new Wallet() as never)
  sports = locator.put('SportController', () => new SportController())
})
afterEach(() => {
  locator.clear()
  vi.clearAllMocks()
})
const played = () => sports.state.gameLogin.url

test('the provider that was asked for opens, else the one that the player chose last', async () => {
  await sports.open('')
  // Nothing was asked for or chosen yet, and the provider with `sort` 5 opens rather than the one
  // with 1.
  expect([sports.providerName, played()]).toEqual(['Digitain Sport', 'https://sports.test/2'])
  expect(sports.state.showGameToast).toBe(false)
  sports.selectProvider('BTI Sport')
  await vi.waitFor(() => expect(played()).toBe('https://sports.test/1'))
  expect(sports.state.showGameToast).toBe(true)

  // The name matches despite its lower case. Opening a provider this way doesn't count as the
  // player's choice: the empty name afterwards leads back to BTI, which was selected before.
  await sports.open('digitain sport')
  expect(played()).toBe('https://sports.test/2')
  await sports.open('')
  expect(played()).toBe('https://sports.test/1')
})

// The first request for details hangs until `answer()` is called, which happens after the second
// provider has opened.
test('the provider chosen last shows, however late the one before answers', async () => {
  let answer = (_: GameDetailBean) => {}
  detail.mockReturnValueOnce(new Promise((done) => (answer = done)))
  const first = sports.open('BTI Sport')
  // Selecting the other provider earlier could hand the hanging promise to the wrong request.
  await vi.waitFor(() => expect(detail).toHaveBeenCalledOnce())
  sports.selectProvider('Digitain Sport')
  await vi.waitFor(() => expect(played()).toBe('https://sports.test/2'))
  answer(new GameDetailBean({ baseId: 1 }))
  // Waits until the late answer has been dealt with; otherwise the check could pass before it had
  // a chance to overwrite anything.
  await first
  expect([sports.gameId, played()]).toEqual([2, 'https://sports.test/2'])
})

test('after a login the same provider opens, even if the list has changed', async () => {
  session.user = new UserModel()
  await sports.open('')
  sports.selectProvider('BTI Sport')
  session.user = new UserModel({ id: 7, token: 'token' })
  // BTI is now last of three and all have the same `sort`, so neither its old place nor the order
  // can find it, only its name.
  const names = ['Nova Sport', 'Digitain Sport', 'BTI Sport']
  const providers = names.map((tripartiteName) => new SportListBean({ sort: 1, tripartiteName }))
  vi.spyOn(SportRepository.prototype, 'getSportList').mockResolvedValue(providers)
  await sports.open(sports.providerName)
  expect([sports.providerName, played()]).toEqual(['BTI Sport', 'https://sports.test/1'])
})

test('a guest is asked to log in, and sees nothing of the last player', async () => {
  await sports.open('')
  resetPlayer()
  session.user = new UserModel()
  expect(played()).toBeNull()
  await sports.open('')
  expect(sports.state).toMatchObject({ isError: true, errorMessage: 'casino_sports_login' })
  // The single login belongs to the player before the reset; the guest's attempt ends in the error
  // without requesting another.
  expect(login).toHaveBeenCalledOnce()
})
