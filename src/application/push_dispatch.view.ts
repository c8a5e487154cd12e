/*
 * Sends pushes through `dispatchPush` in a real browser and checks what reaches the player:
 * notices drawn by the overlays, amounts and flags in the controllers, and messages in the chat
 * room. The wallet, bonus and jackpot controllers are real, while the home controller is a stub
 * that counts its calls. The controllers are created once for the whole run, but overlays and the
 * user are reset after each test. Notices and chat are loaded with their first push, so their
 * results have to be waited for.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { JackpotListBean } from '@/api/jackpot/jackpot_bean'
import { CurrencyRatioBean } from '@/api/wallet/wallet_info_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import Overlays from '@/kernel/overlays.vue'
import { overlays } from '@/kernel/overlays'
import { onPush } from '@/network/pushes'
import { BonusCenterController } from '@/page/bonus/bonus_center_controller'
import { JackpotController } from '@/page/jackpot/jackpot_controller'
import { WalletController } from '@/page/wallet/wallet_controller'
import { HallPlatformBean } from '@/session/hall_platform_bean'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import './features'
import { dispatchPush } from './push_dispatch'

const unReadCount = vi.fn(async () => {})
class Home extends Controller {
  unReadCount = unReadCount
}
/**
 * Folds line breaks and gaps into single spaces, so that a title and its text compare as one line.
 */
const shown = () => document.querySelector<HTMLElement>('.overlays')!.innerText.replace(/\s+/g, ' ').trim()

beforeAll(() => {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([])
  // The values are in USDT: one PHP is worth 0.0175 USDT. The jackpot test below relies on this
  // rate.
  vi.spyOn(WalletRepository, 'getCurrencyRatioList').mockResolvedValue([
    new CurrencyRatioBean({ currency: 'USDT', value: '1' }),
    new CurrencyRatioBean({ currency: 'PHP', value: '0.0175' }),
  ])
  session.site = new HallPlatformBean({ areaCurrency: 'PHP', platformName: 'Kelvo' })
  locator.clear()
  locator.put('HomeController', () => new Home() as never)
  locator.put('WalletController', () => new WalletController())
  locator.put('BonusCenterController', () => new BonusCenterController())
  locator.put('JackpotController', () => new JackpotController())
})
beforeEach(() => {
  render(Overlays)
})
afterEach(() => {
  // Loops over a copy, so that closing an overlay can't disturb the loop by changing the list.
  for (const overlay of [...overlays.shown]) overlay.close()
  session.user = new UserModel()
})

test('a burst of pushes causes only a few requests', async () => {
  // Unread notifications are counted only for a player who is logged in.
  session.user = new UserModel({ id: 7, token: 'token' })
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  vi.spyOn(BonusRepository, 'getPlayerFirstChargeRebateTask').mockResolvedValue({})
  for (let i = 0; i < 500; i++) dispatchPush({ type: 'push_balance_coins', payload: {} })
  // The first push counts at once. The other 499 are gathered into a single later call, which
  // makes two in all.
  expect(unReadCount).toHaveBeenCalledOnce()
  await vi.waitFor(() => expect(WalletRepository.getWalletInfo).toHaveBeenCalledTimes(2))
  expect(unReadCount).toHaveBeenCalledTimes(2)
})

// Each row gives a push, its data and the whole text on the screen. PHP amounts get their sign and
// two decimals, while the BTC amount stays as it came. Tags in a name must appear as plain text.
// `$&` has a special meaning in the replacement text of `String.replace`, yet must show up
// unchanged. The mute ends at a local time, so the row holds in any time zone; months count from
// 0, so 2 is March. The last three rows must show nothing: two types without a notice, and a
// deposit without its amount.
test.each([
  [
    'push_recharge_success',
    { currency: 'PHP', amount: '1500' },
    'Deposit confirmed Your deposit of ₱1,500.00 has been successfully processed.',
  ],
  [
    'push_cash_success',
    { currency: 'BTC', amount: '0.0012' },
    'Successful withdrawal Your withdrawal of 0.0012 has been successfully processed.',
  ],
  [
    'push_tip_receive',
    { currency: 'USDT', amount: 5, sendPlayerUsername: '<b>Ann</b>' },
    'Tip received You received 5.00 from <b>Ann</b>',
  ],
  [
    'push_rain_receive',
    { areaCurrency: 'PHP', areaMoney: '2.5', sendPlayerUsername: 'Ann' },
    'Rain received Received a rain sent by Ann of ₱2.50',
  ],
  [
    'push_mute',
    { endTime: new Date(2025, 2, 5, 14, 7, 9).getTime() },
    'Muted You have been muted for sending a sensitive message. Valid until: 14:07:09 03/05/2025.',
  ],
  [
    'push_jackpot_betting_ranking',
    { activityName: 'Big $& Win' },
    "Claim Jackpot Bonus The Big $& Win ranking bonus has been distributed. Please go to 'My Bonus' to claim it",
  ],
  [
    'push_notice_tg_red_packet_receive',
    {
      data: [
        { currency: 'PHP', amount: 5 },
        { currency: 'USDT', amount: '0.1' },
      ],
    },
    'TG Money Rain Bonus TG Money Rain Bonuses have been automatically credited to your account: PHP 5, USDT 0.1',
  ],
  [
    'push_notice_register_email',
    { username: 'Ann' },
    "Congratulations! Hello Ann, Welcome to Kelvo. You're about to embark on an amazing journey, Good luck!",
  ],
  ['push_tg_red_packet_receive', { data: [{ currency: 'PHP', amount: 5 }] }, ''],
  ['something_new', {}, ''],
  ['push_recharge_success', {}, ''],
])('the notice %s shows its text', async (type, data, text) => {
  // The wait matters for the rows without text. The check below would otherwise pass at once,
  // before the notice had been handled.
  await dispatchPush({ type: 'notify', payload: { type, data } })
  await vi.waitFor(() => expect(shown()).toBe(text))
})

test('a push has the same data, whether it comes by itself or in a notice', () => {
  const told = vi.fn()
  onPush({ push_vip_level_up: told })
  // @ts-expect-error The name of this push is misspelt, and must not compile.
  onPush({ push_vip_levelup: told })
  const data = { level: 3 }
  // A push that comes by itself has its data inside the payload. In the next call, the payload
  // also names the inner push, and listeners are told about that one instead of `notify`.
  dispatchPush({ type: 'push_vip_level_up', payload: { data } })
  dispatchPush({ type: 'notify', payload: { type: 'push_vip_level_up', data } })
  expect(told.mock.calls).toEqual([[data], [data]])
})

// The type in the data decides where the amount goes: 0 leads to the home page, and another type
// to the activity on display if its id matches too.
test('what is left of a jackpot goes to the home page, or to the activity that is shown', async () => {
  const home = vi.fn()
  const end = EventBusUtils.listen({ showJackpotPrice: home })
  const { state } = locator.find('JackpotController')
  state.jackpotList = [new JackpotListBean({ id: 12, type: 2 })]
  // The amount is converted from USDT to PHP, so the rates must have arrived first.
  await vi.waitFor(() =>
    expect(locator.find('WalletController').rates.state.currencyRatioList).not.toEqual([]),
  )
  const left = (type: string, jackpotActivityId: number) =>
    dispatchPush({
      type: 'push_jackpot_activity_remain_reward',
      payload: { data: { type, jackpotActivityId, currency: 'USDT', remainReward: '70' } },
    })
  // Neither this push nor the next may change the amount: here the id is wrong, there the type.
  left('2', 13)
  left('1', 12)
  expect(state.jackpotAmount).toBe('0')
  left('2', 12)
  // 70 USDT divided by 0.0175 gives 4000 PHP.
  expect(state.jackpotAmount).toBe('4000')
  left('0', 0)
  // Called once after four pushes, so the three for activities did not reach the home page.
  await vi.waitFor(() => expect(home).toHaveBeenCalledOnce())
  end()
})

test("a helper's name cannot bring markup into the toast", async () => {
  const data = { status: 1, type: 3, assistanceUserName: '<img src=x>Bob' }
  dispatchPush({ type: 'push_jackpot_activity_red', payload: { data } })
  // `innerText` would leave out a real image element, so seeing the tag here proves that it was
  // drawn as text.
  await vi.waitFor(() => expect(shown()).toBe('<img src=x>Bob helped to complete'))
  // Type 3 sets only the flag for shared rewards and leaves the other one untouched.
  expect(locator.find('BonusCenterController').jackpotRedVO).toMatchObject({ isShareRed: true, isRed: null })
})

test('chat messages reach the room in their order; a bet whose round still runs does not', async () => {
  const say = (type: string, data: object) =>
    dispatchPush({
      type,
      payload: {
        playerId: 9007199254740993n,
        nickname: 'Ann',
        createTime: '2025-03-05 14:07:09',
        utcTime: 1,
        data,
      },
    })
  // `endTime` is in seconds, so the milliseconds of the clock are divided by 1000. A positive
  // argument means that the round is still running.
  const bet = (seconds: number) => ({
    gameCode: '2039',
    betInfo: JSON.stringify({ endTime: Math.round(Date.now() / 1000) + seconds }),
    message: `${seconds}`,
  })
  // The first chat push starts loading the chat module. Those that follow wait for it and must
  // keep their order.
  say('chat_message_text', { message: 'hello', type: 'chat_message_text' })
  say('chat_message_text', { message: 'GIF:12345' })
  say('chat_message_text', { message: 'gif:1' })
  say('chat_game_bet', bet(60))
  say('chat_game_bet', bet(-60))
  say('chat_gif', { message: 'gif:2' })
  // Six pushes make five messages, because the bet that ends in 60 seconds is held back.
  await vi.waitFor(() => expect(locator.find('ChatController').messages.length).toBe(5))
  const { messages } = locator.find('ChatController')
  // The newest message comes first. A text that starts with `gif:` becomes a picture, but
  // `GIF:12345` remains text, so the case of the prefix counts.
  expect(messages.map(({ text, messageType }) => [text, messageType])).toEqual([
    ['gif:2', 'gif'],
    ['-60', 'gameBet'],
    ['gif:1', 'gif'],
    ['GIF:12345', 'text'],
    ['hello', 'text'],
  ])
  expect(messages[1]!.user).toMatchObject({ playerId: '9007199254740993', playerUsername: 'Ann' })

  // A message without a player id or nickname must still be shown.
  const nobody = { createTime: '2025-03-05 14:07:10', data: { message: 'from nobody' } }
  dispatchPush({ type: 'chat_message_text', payload: nobody })
  await vi.waitFor(() => expect(locator.find('ChatController').messages[0]!.text).toBe('from nobody'))
})
