/*
 * Checks that an action which is still waiting for its response has no effect on a different
 * player, and opens nothing once the player has moved to another page. `request` stands in for the
 * server, notes each path and holds back the one named by `slow`. `run` starts an action, waits
 * for that request, changes the player or the page, and only then releases the response. What the
 * app does afterwards ends up in `seen` and `opened`, which the tests compare.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ReportEvent } from '@/api/report/report_event'
import { TurntableRepository } from '@/api/turntable/turntable_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { ResponseModel } from '@/network/response'
import { BonusCenterController } from '@/page/bonus/bonus_center_controller'
import { act } from '@/page/bonus/tasks/task_actions'
import { toBetDialog } from '@/page/chat/cards/to_bet_dialog'
import { commandsOf } from '@/page/chat/shortcut/commands'
import { claimReward } from '@/page/jackpot/winning/claims'
import { Messages } from '@/page/notification/messages/messages'
import { Claim } from '@/page/refer/invitation/claim'
import { ReferEranInvitationController } from '@/page/refer/refer_eran_invitation_controller'
import { CashOut } from '@/page/turntable/cash_out'
import { firstDepositAction } from '@/page/wallet/first_deposit/first_deposit_action'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'

/** Records all requests, messages, pages and dialogs in their order. */
let seen: unknown[] = []
const note = (what: unknown) => void seen.push(what)
/** Records only the pages and dialogs that were opened. */
let opened: unknown[] = []
/**
 * Whatever is opened goes into both lists: `seen` must stay empty after a change of player,
 * `opened` after a change of page.
 */
const open = (what: unknown) => {
  opened.push(what)
  note(what)
}

const ANSWERS = {
  summary: { avaliableTotalBonus: '100.00', currency: 'PHP' },
  bonusList: { records: [] },
  findByUsername: { id: 5 },
}
/** The request whose response is held back until `release()` is called. */
let slow = ''
let release = () => {}
async function request(_: unknown, path: string) {
  note(path)
  if (path.endsWith(`/${slow}`)) await new Promise<void>((done) => (release = done))
  // A path without an entry in `ANSWERS` still succeeds, with empty data.
  const [, data = {}] = Object.entries(ANSWERS).find(([end]) => path.endsWith(`/${end}`)) ?? []
  return new ResponseModel(200, { code: 0, data }, '')
}

const asController = (parts: object) => ({ onInit() {}, onReady() {}, ...parts }) as never
/**
 * The id is the length of the token, so `one` gets 3 and `other` gets 5. The two players differ in
 * both values.
 */
const logIn = (token: string) => (session.user = Object.assign(new UserModel(), { token, id: token.length }))

/** The props of the most recently opened dialog. */
let dialog: Record<string, () => void>
let bonus: BonusCenterController
beforeEach(() => {
  const post = (path: string) => request(null, path)
  locator.put('HttpService', () => asController({ httpClient: { request, post } }))
  locator.put('WalletController', () =>
    asController({
      state: { walletOf: () => ({ lockWallet: '6000' }) },
      renewBalances: async () => {},
      getPlayerFirstChargeTask: async () => {},
    }),
  )
  locator.put('HomeController', () => asController({ unReadCount: async () => {} }))
  locator.put('ChatController', () => asController({ state: {} }))
  locator.put('MessageInputController', () => asController({ inputText: '' }))
  bonus = locator.put('BonusCenterController', () => new BonusCenterController())
  vi.spyOn(KxSharedPrefsUtil, 'setInt').mockResolvedValue()
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(KxToastWidget, 'showError').mockImplementation(note)
  vi.spyOn(navigator, 'toNamed').mockImplementation(open as never)
  // Keeps the props, because no dialog is drawn and the actions below press its buttons by calling
  // them. The returned promise never settles, as if the dialog stayed open.
  vi.spyOn(navigator, 'dialog').mockImplementation(((_: unknown, props: typeof dialog) => {
    open((dialog = props))
    return Object.assign(new Promise(() => {}), { layer: { close() {} } })
  }) as never)
  logIn('one')
})

const task = (values: object) => ({ id: 1, status: 3, rewardDetailIdList: ['R1'], ...values }) as never

/**
 * Each entry names the request to hold back and the tap that leads to it. The key completes the
 * test's title.
 */
const begun: Record<string, [slow: string, tap: () => unknown]> = {
  'the commission of friends': [
    'summary',
    () => new Claim(new ReferEranInvitationController()).inviteAndBetCommissionReceive(),
  ],
  'a wheel reward of the bonus centre': ['freeSpinShowInfo', () => act(task({ taskType: 12, config: {} }))],
  'the cash-out of the wheel': [
    'freeSpinShowInfo',
    () => {
      const state = { turntableInfo: { hasTask: true, isReached: true } }
      return new CashOut({ state, refresh: TurntableRepository.freeSpinShowInfo } as never).tap()
    },
  ],
  'a first-deposit bonus': ['taskFinish', () => firstDepositAction({ status: 3, rewardCurrency: 'PHP' })],
  'a task of the bonus centre': ['receiveBonus', () => act(task({ taskType: 92, config: { bonus: 5 } }))],
  'an offer after a loss': [
    'receiveBonus',
    () => {
      bonus.showLuckCompensation({ rewardDetailId: 'R1', freeBonus: 5, currency: 'PHP' })
      dialog.onClaim!()
    },
  ],
  'a deposit after a loss': [
    'luckCompensationReceiveCheck',
    async () => {
      // The button exists only after the task has opened its dialog, so the tap has two stages.
      await act(task({ taskType: 11, config: {} }))
      dialog.onDeposit!()
    },
  ],
  'a jackpot prize': ['receiveReward', async () => (await claimReward('R1')) && note('paid')],
  'the reward of a message': [
    'message/receive',
    () => new Messages().messageReceive({ id: 1, amount: '5', currency: 'PHP' } as never),
  ],
  'a look at a player': ['findByUsername', () => commandsOf(() => 1).withArgument.get('user')!('Ann')],
  'a look at a bet': ['selectPlayerCards', () => toBetDialog('sports:1')],
}

/** Starts an action, and lets its response arrive after `meanwhile` has run. */
async function run([call, tap]: (typeof begun)[string], meanwhile: () => void) {
  slow = call
  logIn('one')
  seen = []
  // Not awaited, because the action can't finish before `release()` is called further down.
  void tap()
  // The change must fall between request and response, so this waits until the request has been
  // noted. `String` is needed because the list also holds props objects.
  await vi.waitFor(() => expect(seen.some((one) => String(one).endsWith(`/${call}`))).toBe(true))
  meanwhile()
  // Forgets what happened before the response, so that the tests judge only its consequences.
  seen = []
  opened = []
  // Cleared before the release, so that a reload of the same path is answered at once. The
  // cash-out, for example, refreshes through the request that was held back.
  slow = ''
  release()
  await quiet()
  // The commission is reloaded half a second after it was paid.
  if (call === 'summary') await new Promise((done) => setTimeout(done, 600))
}

/** Waits until the app has sent and shown nothing more for 50 ms. */
async function quiet() {
  // Starting from -1 forces at least one wait, even when the list is empty.
  for (let before = -1; before !== seen.length;) {
    before = seen.length
    await new Promise((done) => setTimeout(done, 50))
  }
}

test.each(Object.entries(begun))('%s is dropped when another player logs in', async (_, one) => {
  await run(one, () => {})
  // The same action without a change must leave traces. Otherwise the empty list below would prove
  // nothing.
  expect(seen).not.toEqual([])
  await run(one, () => {
    logIn('other')
    resetPlayer()
  })
  expect(seen).toEqual([])
})

test.each(Object.entries(begun))(
  '%s opens nothing when the player is on another page by then',
  async (_, one) => {
    // The spy passes the real place through until `meanwhile` gives it another value, so the
    // action starts on one page and its response arrives on another.
    const top = vi.spyOn(navigator, 'place', 'get')
    await run(one, () => top.mockReturnValue({ name: '/wallet' } as never))
    top.mockRestore()
    // Messages and further requests are allowed here, since the player is still the same. Only
    // pages and dialogs are not.
    expect(opened).toEqual([])
  },
)
