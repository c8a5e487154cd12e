/*
 * Tests the sheet of the first-deposit bonus in a real browser, from the buttons that the player
 * presses to the requests that are sent. Before each test, the repositories get harmless answers
 * and new controllers are registered. Most tests then call `openAt`, which puts a bonus with a
 * given status into the state and opens the sheet. Status 2 offers to cancel the bonus, status 3
 * to claim it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { GameListBean } from '@/api/lobby/home_game_bean'
import { ReportEvent } from '@/api/report/report_event'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { reloadScreen } from '@/kernel/returns'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { BonusCenterController } from '@/page/bonus/bonus_center_controller'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { WalletController } from '../wallet_controller'
import { showDepositDialog } from './show_deposit_dialog'

/**
 * The two ids differ so that the tests can tell which one is sent: 77, not 12. `asOfTime` lies two
 * and a half hours ahead.
 */
const reward = { taskId: 12, taskPushId: 77, rewardCurrency: 'PHP', gameIds: [5], asOfTime: Date.now() + 9e6 }
const taskAt = (status: number) => ({
  detailList: [{ rewardConfig: JSON.stringify({ ...reward, status }), withdrawalBet: '10' }],
})
/**
 * Both spies are shared by the tests, so a test that counts calls must allow for those of earlier
 * tests.
 */
const finish = vi.spyOn(BonusRepository, 'taskFinish').mockResolvedValue()
const cancel = vi.spyOn(BonusRepository, 'cancelTask').mockResolvedValue()

let firstDeposit: WalletController['firstDeposit']
async function openAt(status: number) {
  firstDeposit.state.firstDepositTask = taskAt(status)
  // The selected currency `php` matches the reward's `PHP` once it is in upper case, so this sets
  // `lockGameIds` to [5]. The reward has no tiers, so the animation stays off.
  firstDeposit.checkDepositData()
  // An empty popup takes the place of the list of wallets. It opens before the sheet, so that
  // tests can check whether both close.
  const wallets = navigator.popup({ render: () => null }).layer
  void showDepositDialog()
  await expect.element(page.getByText('Event Details')).toBeVisible()
  return wallets
}

beforeEach(async () => {
  session.user = new UserModel({ id: 7, token: 'token' })
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([])
  // By default the server knows of no bonus, so any reload during a test empties the stored task.
  vi.spyOn(BonusRepository, 'getPlayerFirstChargeRebateTask').mockResolvedValue({})
  vi.spyOn(BonusRepository, 'getTaskGameByGameIds').mockResolvedValue(new GameListBean({ total: 0 }))
  vi.spyOn(BonusRepository, 'activityTaskList').mockResolvedValue([])
  // Cancelling a bonus looks up this controller to reload the task list.
  locator.put('BonusCenterController', () => new BonusCenterController())
  const wallet = locator.put('WalletController', () => new WalletController())
  wallet.state.selectedCurrency = 'php'
  firstDeposit = wallet.firstDeposit
  await render(Layers)
})

test('cancelling the bonus unlocks the games, and closes its sheet and the list of wallets', async () => {
  const wallets = await openAt(2)
  // `lockGameIds` names the games that may still be played. It is [5], so game 6 is locked.
  expect(firstDeposit.isLockedGame(6)).toBe(true)
  await page.getByText('Cancel Bonus').click()
  await page.getByRole('button', { name: 'No', exact: true }).click()
  expect(cancel).not.toHaveBeenCalled()
  await page.getByText('Cancel Bonus').click()
  await page.getByRole('button', { name: 'Yes', exact: true }).click()
  await vi.waitFor(() => expect(navigator.layers).not.toContain(wallets))
  expect(cancel).toHaveBeenCalledExactlyOnceWith('77')
  // An empty list locks nothing.
  expect(firstDeposit.isLockedGame(6)).toBe(false)
})

test('after a lost response, the sheet closes once the server shows that the bonus is cancelled', async () => {
  const wallets = await openAt(2)
  // Forgets the call from the test before, so that the count at the end covers this test only.
  cancel.mockClear().mockRejectedValueOnce(NetworkErrorType.networkError.toException())
  // The first check of the bonus fails too. The next one gets the default empty task, which shows
  // that the bonus is gone.
  vi.mocked(BonusRepository.getPlayerFirstChargeRebateTask).mockRejectedValueOnce(new Error('no answer'))
  await page.getByText('Cancel Bonus').click()
  await page.getByRole('button', { name: 'Yes', exact: true }).click()
  await vi.waitFor(() => expect(navigator.layers).not.toContain(wallets), 5000)
  // Only the check is repeated; the cancellation itself is not sent again.
  expect(cancel).toHaveBeenCalledOnce()
})

test('the number of games shows once it is known', async () => {
  let answer!: (games: GameListBean) => void
  vi.mocked(BonusRepository.getTaskGameByGameIds).mockReturnValue(new Promise((done) => (answer = done)))
  await openAt(2)
  const title = page.getByRole('heading', { name: 'Participating Games' })
  // The pattern is anchored at both ends, so it fails if a number already follows the title.
  await expect.element(title).toHaveTextContent(/^Participating Games$/)
  answer(new GameListBean({ total: 12 }))
  await expect.element(title).toHaveTextContent('(12)')
  // The tests share the navigator, so the sheet must not stay open for the next one.
  navigator.top!.close()
})

test('an unlocked bonus is claimed by its id, and its full amount is shown', async () => {
  const { state } = locator.find('WalletController')
  // The reward has no `rewardAmount` here, so the 6,000 can come only from the locked balance.
  const wallet = new WalletInfoBean({ currency: 'PHP', lockWallet: '6000' })
  vi.mocked(WalletRepository.getWalletInfo).mockResolvedValue([wallet])
  state.walletList = [wallet]
  const wallets = await openAt(3)
  await page.getByRole('button', { name: 'Claim' }).click()
  await vi.waitFor(() => expect(finish).toHaveBeenCalledExactlyOnceWith('77'))
  expect(navigator.layers).not.toContain(wallets)
  await expect.element(page.getByText('₱6,000.00')).toBeVisible()
})

test('the bonus is reloaded after a push, and its amount is shown even without balances', async () => {
  const detailList = taskAt(3).detailList
  detailList[0]!.rewardConfig = JSON.stringify({ ...reward, status: 3, rewardAmount: 800 })
  vi.mocked(BonusRepository.getPlayerFirstChargeRebateTask).mockResolvedValue({ detailList })
  firstDeposit.stopFirstDepositAnimation()
  // The line above returns early when no animation is running, so the task is emptied here as
  // well. The dialog then has to load the bonus itself.
  firstDeposit.state.firstDepositTask = {}
  locator.find('WalletController').state.walletList = []
  void showDepositDialog()
  await page.getByRole('button', { name: 'Claim' }).click()
  await expect.element(page.getByText('₱800.00').last()).toBeVisible()
  await expect.element(page.getByRole('alertdialog')).toHaveTextContent('₱800.00')
})

test('a bonus that was claimed on another phone disappears', async () => {
  vi.spyOn(BonusRepository, 'getBonusList').mockResolvedValue([])
  finish.mockRejectedValueOnce(new NotSuccessException(500, 'There is no bonus to unlock'))
  await openAt(3)
  // Cleared after the sheet has opened, to count only the reload that follows the refused claim.
  const tasks = vi.mocked(BonusRepository.activityTaskList).mockClear()
  await page.getByRole('button', { name: 'Claim' }).click()
  await vi.waitFor(() => expect(tasks).toHaveBeenCalledOnce())
  await vi.waitFor(() => expect(firstDeposit.state.firstDepositTask).toEqual({}))
})

test('the sheet shows new bets when the player comes back from a game', async () => {
  void navigator.to({ render: () => null })
  await openAt(2)
  const rewardConfig = JSON.stringify({ ...reward, status: 3, rewardAmount: 800 })
  const detailList = [{ rewardConfig, withdrawalBet: '10' }]
  vi.mocked(BonusRepository.getPlayerFirstChargeRebateTask).mockResolvedValue({ detailList })
  // The server already reports status 3, but the sheet still shows status 2 until the screen
  // reloads.
  expect(page.getByRole('button', { name: 'Claim' }).query()).toBeNull()
  await reloadScreen()
  await page.getByRole('button', { name: 'Claim' }).click()
  // Checks the last call only, since earlier tests have claimed the bonus too.
  await vi.waitFor(() => expect(finish).toHaveBeenLastCalledWith('77'))
})
