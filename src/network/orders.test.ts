/*
 * Plays orders through place() and follow() against a scripted server, and checks what the player
 * is told and how often an order is sent. Before each test, fake timers, a store in memory and a
 * switch for the network are put in place. Toasts and results land in one list, told, in the order
 * in which they are said. order() and money() build the orders, whose look returns the server's
 * records, newest first. An order may look again after a delay, so a test moves the clock before
 * it reads the outcome.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { isSure } from '@/common/dialogs/is_sure'
import { KxMonitorNetwor } from '@/common/theme/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { follow, type Order, place, type Trace, type When } from './orders'
import { NetworkErrorType, NotSuccessException } from './response'

vi.mock('@/common/dialogs/is_sure', () => ({ isSure: vi.fn() }))

/**
 * With repeats 'once' and no new record after ten seconds, these three end differently: LOST as
 * 'unknown', FAILED as 'unbooked' and REFUSED as 'refused'.
 */
const LOST = NetworkErrorType.networkError.toException()
const FAILED = NetworkErrorType.dataError.toException(true)
const REFUSED = new NotSuccessException(500, 'Claimed already')
/**
 * The result repeats the key, so that a line such as 'now: bonus 2' shows which record an order
 * was matched with.
 */
const trace = (key: string, time: Trace<string>['time'] = 0): Trace<string> => ({
  key,
  time,
  result: `bonus ${key}`,
})

let told: string[]
/**
 * What the device has stored. A test that fills it before place() plays an app that has been
 * restarted with an order still open.
 */
let kept: Map<string, string>
let isOnline: boolean
/**
 * The prefix keeps apart a result of this sending ('now'), of an earlier one ('before') and one
 * found afterwards ('late').
 */
const toldOf = (result: string, when: When) => void told.push(`${when}: ${result}`)

beforeEach(() => {
  // Date.now() stands still as well, so times that a test computes from it match exactly those the
  // code sees.
  vi.useFakeTimers()
  kept = new Map()
  vi.spyOn(KxSharedPrefsUtil, 'getString').mockImplementation((key) => kept.get(key) ?? null)
  vi.spyOn(KxSharedPrefsUtil, 'setString').mockImplementation(async (key, text) => void kept.set(key, text))
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockImplementation(async () => isOnline)
  vi.spyOn(KxToastWidget, 'showPrompt').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showWarning').mockImplementation((text) => void told.push(text))
  vi.spyOn(KxToastWidget, 'showError').mockImplementation((text) => void told.push(text))
  // What one test has left under way is none of the next one's business.
  session.user = new UserModel({ token: crypto.randomUUID() })
  told = []
  isOnline = true
})

/** Each look sees what it is told here, the first one before anything is sent; the last answer stays. */
function order(answer: string | Error, ...looks: (Trace<string>[] | Error)[]) {
  return {
    wish: 'a bonus',
    send: vi.fn(async () => {
      if (answer instanceof Error) throw answer
      return answer
    }),
    look: vi.fn(async () => {
      // With old and both as looks, the first call gives old, and the second and later ones give
      // both.
      const seen = looks.length > 1 ? looks.shift()! : looks[0]!
      if (seen instanceof Error) throw seen
      return seen
    }),
    done: toldOf,
    repeats: 'once',
  } satisfies Order<string>
}

/**
 * An order for money, where a second sending may be booked a second time. Its name, the amount,
 * appears in questions and messages.
 */
const money = (wish: string, answer: string | Error, ...looks: Trace<string>[][]) => ({
  ...order(answer, ...looks),
  wish,
  name: () => '₱500',
  repeats: 'booksAgain' as const,
})

/**
 * Moves the clock before it awaits: under fake timers, a place() that pauses between looks would
 * otherwise never settle.
 */
async function ended(placed: Promise<unknown>, time = 30_000) {
  await vi.advanceTimersByTimeAsync(time)
  return placed
}

/**
 * In both, record 2 has been added in front of the old record 1. An order that looked at old
 * before it was sent can thus take record 2 for its own.
 */
const old = [trace('1')]
const both = [trace('2'), trace('1')]

// Each row gives the answer to the sending, what the looks see, the ending and the one line told.
// In the third row the first look shows record 1, the sending is refused, and the next look shows
// record 2, so the order is done after all.
test.each<[string, string | Error, (Trace<string>[] | Error)[], string, string]>([
  ['an answer counts', 'bonus 2', [old], 'done', 'now: bonus 2'],
  ['a refusal stands', REFUSED, [old], 'refused', 'Claimed already'],
  ['the refusal of a second sending hides a success', REFUSED, [old, both], 'done', 'now: bonus 2'],
  ['a lost call may still be at work', LOST, [old, old, both], 'done', 'now: bonus 2'],
  ['what another phone got before is not it', FAILED, [old], 'unbooked', 'order_unbooked'],
  ['silence tells nothing', LOST, [old], 'unknown', 'order_checking'],
  ['a prize with an id can be no older one', LOST, [LOST, LOST, [trace('7', 'own')]], 'done', 'now: bonus 7'],
  ['the server is asked until it answers', LOST, [old, LOST, LOST, both], 'done', 'now: bonus 2'],
])('%s', async (_, answer, looks, ending, words) => {
  expect(await ended(place(order(answer, ...looks)), 10_000)).toBe(ending)
  expect(told).toEqual([words])
})

test('without a line it is said at once, and nothing goes out', async () => {
  isOnline = false
  const bonus = order('bonus 2', LOST)
  expect(await place(bonus)).toBe('unsent')
  expect([told, bonus.send.mock.calls.length]).toEqual([['order_unsent'], 0])
})

test('what nobody knows is settled and told when there is a line again', async () => {
  const bonus = order(LOST, old)
  // The connection breaks while the order is out: the look beforehand still worked, but from here
  // on the network check and the looks fail.
  bonus.send.mockImplementation(async () => {
    isOnline = false
    bonus.look.mockRejectedValue(LOST)
    throw LOST
  })
  expect(await ended(place(bonus), 10_000)).toBe('unknown')
  // Forty minutes offline bring no second message. Once the connection is back, the result has to
  // arrive within a minute.
  await vi.advanceTimersByTimeAsync(40 * 60_000)
  expect(told).toEqual(['order_unknown'])

  isOnline = true
  bonus.look.mockResolvedValue(both)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toEqual(['order_unknown', 'late: bonus 2'])
})

test('a second tap on the same wish waits for the first, and after a restart looks before it sends', async () => {
  // This send never answers, so the wish stays under way in memory. That is why the restart below
  // uses another wish: the stored text is renamed to 'a tip', which nothing in memory knows.
  const hangs = { ...order('', old), wish: 'a hanging tip', repeats: 'booksAgain' as const }
  hangs.send.mockReturnValue(new Promise(() => {}))
  void place(hangs)
  await vi.advanceTimersByTimeAsync(1000)
  // The two further taps, one and two seconds after the first, bring a single message between
  // them.
  expect(await place(hangs)).toBe('dropped')
  await vi.advanceTimersByTimeAsync(1000)
  await place(hangs)
  expect(told.splice(0)).toEqual(['order_under_way'])

  // The device keeps it; what is under way is forgotten.
  for (const [key, text] of kept) kept.set(key, text.replace('a hanging tip', 'a tip'))
  const again = { ...order('bonus 3', both), wish: 'a tip', repeats: 'booksAgain' as const }
  // The stored order knew record 1, so record 2 counts as its result, and the tip is not sent
  // again.
  expect(await place(again)).toBe('done')
  expect([told, again.send.mock.calls.length]).toEqual([['before: bonus 2'], 0])
})

test('after a restart, too, the player hears what became of an order that nobody can tell about yet', async () => {
  // The store maps a wish to the time it was sent and to known, the keys of the records that were
  // there beforehand. A record with another key may be the order's result.
  kept.set('orders_0', JSON.stringify({ 'an old tip': { sent: Date.now(), known: ['1'] } }))
  const tip = { ...order('', LOST), wish: 'an old tip', repeats: 'booksAgain' as const }
  expect([await place(tip), await place(tip), told.splice(0)]).toEqual([
    'unknown',
    'unknown',
    ['order_checking', 'order_checking'],
  ])
  tip.look.mockResolvedValue(both)
  await vi.advanceTimersByTimeAsync(60_000)
  expect([told, tip.send.mock.calls.length]).toEqual([['late: bonus 2'], 0])
})

test('money that was sent before an outage of hours is not sent again', async () => {
  const doubt = { sent: Date.now() - 5 * 3_600_000, known: ['1'], about: {} }
  kept.set('orders_0', JSON.stringify({ 'a tip': doubt }))
  const tip = { ...order('', both), wish: 'a tip', repeats: 'booksAgain' as const }
  expect([await place(tip), tip.send.mock.calls.length, told]).toEqual(['done', 0, ['before: bonus 2']])
})

const MINUTE = 60_000
// Times are given as ages and turned into timestamps below. With isSure answering false, an old
// order that still counts keeps the new one from going out, so a count of 1 means that it no
// longer does. The limits lie between 29 and 31 minutes after the player was told, and between 23
// and 25 hours after the sending if he was not.
test.each([
  ['told 29 minutes ago', { sent: 40 * MINUTE, told: 29 * MINUTE }, 0],
  ['told 31 minutes ago', { sent: 40 * MINUTE, told: 31 * MINUTE }, 1],
  ['sent 23 hours ago', { sent: 23 * 60 * MINUTE }, 0],
  ['sent 25 hours ago', { sent: 25 * 60 * MINUTE }, 1],
])('an order that was %s: the next one is a new one, or may be the same', async (_, ago, sent) => {
  const times = Object.fromEntries(Object.entries(ago).map(([at, time]) => [at, Date.now() - time]))
  kept.set('orders_0', JSON.stringify({ tip: { ...times, known: ['1'] } }))
  const tip = money('tip', 'another', both)
  vi.mocked(isSure).mockResolvedValue(false)
  await ended(place(tip))
  expect(tip.send).toHaveBeenCalledTimes(sent)
})

test('a code that never arrived goes out again, though another one has been redeemed since', async () => {
  const since = { 'code A': { sent: Date.now(), known: ['1'] }, 'code C': { sent: Date.now(), known: ['1'] } }
  kept.set('orders_0', JSON.stringify(since))
  // Records 2 and 3 are both new to code A, and nothing in them names a code. As the order has
  // repeats 'once', it is sent again instead of being credited with one of them.
  const all = [trace('3'), ...both]
  const code = { ...order('A itself', all), wish: 'code A' }
  expect([await place(code), code.send.mock.calls.length, told.splice(0)]).toEqual([
    'done',
    1,
    ['now: A itself'],
  ])
  // One that had arrived is refused now, and was paid all the same.
  expect(await place({ ...order(REFUSED, all), wish: 'code C' })).toBe('done')
  expect(told).toEqual(['now: bonus 2'])
})

test('a code that is refused does not take the bonus of one that was redeemed since', async () => {
  kept.set('orders_0', JSON.stringify({ 'code A': { sent: Date.now(), known: ['1'] } }))
  // B sees record 2 appear after its own sending and takes it. For A that record is new too, but
  // it is no longer free, so A's refusal stands.
  await place({ ...order('B itself', old, both), wish: 'code B' })
  expect(await ended(place({ ...order(REFUSED, both), wish: 'code A' }))).toBe('refused')
  expect(told).toEqual(['now: B itself', 'Claimed already'])
})

test('who is online does not read that he is offline when the check beforehand fails', async () => {
  // The check runs before the sending, so its failure means that nothing was booked, even with the
  // error LOST. It can also return a message, which ends the order as 'unsent', or true to go on.
  const prepare = () => Promise.reject(LOST)
  expect(await place({ ...order('', old), prepare })).toBe('unbooked')
  expect(await place({ ...order('', old), prepare: async () => 'order_unsent' })).toBe('unsent')
  expect(told).toEqual(['order_unbooked', 'order_unsent'])
})

test('money goes out again only when a minute and a half has shown that it did not arrive', async () => {
  const tip = { ...order(LOST, old), name: () => '₱21', repeats: 'booksAgain' as const }
  expect(await ended(place(tip), 10_000)).toBe('unknown')
  expect(await place(tip)).toBe('unknown')
  // That makes 85 seconds since the first sending, and the order still counts as open. Ten seconds
  // later, at 95, it is given up, and the next place() sends for the second time.
  await vi.advanceTimersByTimeAsync(75_000)
  expect([told.splice(0), tip.send.mock.calls.length]).toEqual([['order_checking', 'order_checking'], 1])
  await vi.advanceTimersByTimeAsync(10_000)
  // The name stands between the Unicode marks U+2068 and U+2069, which keep its writing direction
  // from affecting the sentence around it.
  expect(told.splice(0)).toEqual(['\u2068₱21\u2069: This did not go through. Please try again.'])

  expect(await ended(place(tip), 10_000)).toBe('unknown')
  tip.look.mockResolvedValue(both)
  await vi.advanceTimersByTimeAsync(10_000)
  expect([told, tip.send.mock.calls.length]).toEqual([['order_checking', 'late: bonus 2'], 2])
})

test('where the server won’t tell, the player is sent to see for himself, and nobody asks on', async () => {
  const account = { ...order(LOST, old), known: [] }
  // Null means that the server won't say, while an empty list would say that there are no records.
  // It ends the search: 100 seconds bring one look.
  account.look.mockResolvedValue(null as never)
  expect(await ended(place(account), 100_000)).toBe('untold')
  expect([told, account.look.mock.calls.length]).toEqual([['order_untold'], 1])
})

test('a refusal of the second try tells nothing where the server won’t say whether the first was done', async () => {
  const account = { ...order(LOST, old), known: [] }
  account.look.mockResolvedValue(null as never)
  await ended(place(account))
  // 'In use' may be the effect of the first sending, so it is neither told nor taken as a refusal.
  account.send.mockRejectedValue(new NotSuccessException(500, 'In use'))
  expect([await ended(place(account)), told]).toEqual(['untold', ['order_untold', 'order_untold']])
})

test('an answer without an amount is not told with that of an older one', async () => {
  // A send can ask for the result of the record it has left, and gets undefined when no record can
  // be put down to it. It then tells no amount instead of a wrong one.
  const send = async (booked: () => Promise<string | undefined>) => (await booked()) ?? 'of some amount'
  await place({ ...order('', old), send })
  // Record 2 is not among the known ones, so it belongs to this order, and its amount may be told.
  await place({ ...order('', both), send, known: ['1'] })
  // The record of the first comes late, and the second has none yet.
  await place({ ...order('', old, old, both), send, wish: 'a third one' })
  // Both records are there at the first look already, so neither can come from this order.
  await place({ ...order('', both), send, wish: 'a fourth one' })
  expect(told).toEqual(['now: of some amount', 'now: bonus 2', 'now: of some amount', 'now: of some amount'])
})

test.each<[string, Partial<Order<string>>]>([
  ['whose answer names its record', { keyOf: () => '2' }],
  ['whose answer names none', {}],
])('what an order has left, %s, does not stand for one that failed', async (_, traits) => {
  // Leaves an open order that knows record 1. Record 2, which Maya's withdrawal brings next, is
  // new to it as well and must not pass for its result: the repeated GCash order has to be sent
  // and get its own answer.
  const failed = money('withdraw to GCash', FAILED, old)
  expect(await ended(place(failed))).toBe('unknown')
  await place({ ...money('withdraw to Maya', 'by Maya', old, both), ...traits })
  expect(await ended(place({ ...failed, send: async () => 'by GCash', look: async () => both }))).toBe('done')
  // The two lines skipped are about the first GCash attempt.
  expect(told.slice(2)).toEqual(['now: by Maya', 'now: by GCash'])
})

test('a slow order does not take the record of another one either', async () => {
  const slow = money('withdraw to GCash', LOST, old)
  expect(await ended(place(slow), 10_000)).toBe('unknown')
  // From here on the open GCash order sees record 2, while Maya's answer takes another 20 seconds.
  // It may not claim the record in that time, and in the end is told that it did not go through.
  slow.look.mockResolvedValue(both)
  // Nor while that one still waits for its answer.
  const maya = money('withdraw to Maya', 'by Maya', old, both)
  maya.send.mockImplementation(async () => {
    await new Promise((done) => setTimeout(done, 20_000))
    return 'by Maya'
  })
  await ended(place(maya), 100_000)
  expect(told.slice(1)).toEqual([
    'now: by Maya',
    '\u2068₱500\u2069: This did not go through. Please try again.',
  ])
})

test('of two equal orders whose records come late, each takes its own', async () => {
  const claims: string[] = []
  // Both orders look at this same array, so a record that is put in front later shows up in the
  // next look of each.
  const seen: Trace<string>[] = []
  const deposit = (wish: string) => ({
    ...order('yes', seen),
    wish: `deposit ${wish}`,
    known: 'byTime' as const,
    claimed: (key: string) => void claims.push(`${wish} ${key}`),
  })
  // PayPal is sent at 0 seconds and the bank deposit at 4. Record 1 appears at 9 seconds, when
  // both are waiting, and record 2 at 13. The time in a record decides whose it is: were the first
  // one seen enough, the bank deposit could take PayPal's.
  const [first, second] = [Date.now(), Date.now() + 4000]
  void place(deposit('PayPal'))
  await vi.advanceTimersByTimeAsync(4000)
  void place(deposit('bank'))
  await vi.advanceTimersByTimeAsync(5000)
  seen.unshift(trace('1', first))
  await vi.advanceTimersByTimeAsync(4000)
  seen.unshift(trace('2', second))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(claims).toEqual(['PayPal 1', 'bank 2'])
})

test('of two orders without an answer, a record belongs to the one that it fits', async () => {
  const byMaya = { ...trace('2'), name: 'by Maya' }
  const gcash = money('withdraw to GCash', LOST, old)
  const maya = money('withdraw to Maya', LOST, old, [byMaya, ...old])
  expect(await ended(place(gcash), 10_000)).toBe('unknown')
  // The GCash order sees the same record, but marked as not fitting. It stays free for Maya,
  // although GCash was sent first and has waited longer.
  gcash.look.mockResolvedValue([{ ...byMaya, fits: false }, ...old] as never)
  await ended(place(maya), 100_000)
  expect(told.slice(1)).toEqual([
    'now: bonus 2',
    '\u2068₱500\u2069: This did not go through. Please try again.',
  ])
})

test('what may be his order or another one is for the player to say', async () => {
  const asked = vi.mocked(isSure).mockResolvedValue(false)
  const there = [trace('2', new Date(2027, 0, 2, 10, 31).getTime()), ...old]
  for (const [isAnother, sent] of [
    [false, 0],
    [true, 1],
  ] as const) {
    // Each round has a wish of its own, so that the second one doesn't meet the order stored by
    // the first.
    const failed = money(`tip ${isAnother}`, FAILED, old)
    await ended(place(failed))
    // True means that the player wants another order, which is then sent. With false, record 2 is
    // taken as the result of the failed one, and nothing goes out.
    asked.mockResolvedValue(isAnother)
    const again = money(`tip ${isAnother}`, 'another', there)
    expect([await ended(place(again)), again.send.mock.calls.length]).toEqual(['done', sent])
    // Record 2 was taken in this round. Without the deletion it would not be free in the next, and
    // there would be nothing to ask about.
    kept.delete('orders_taken_0')
  }
  expect(asked.mock.lastCall?.[0].replace(/[\u2066-\u2069]/g, '')).toContain('₱500, 2027-01-02 10:31')
  // Keeps the results alone: message keys such as 'order_checking' have no space, and the sentence
  // about a failed order contains 'again'.
  expect(told.filter((text) => / /.test(text) && !text.includes('again'))).toEqual([
    'before: bonus 2',
    'now: another',
  ])
})

test('what shows only while he types a code for the second try is not filed as older', async () => {
  vi.mocked(isSure).mockResolvedValue(false)
  await ended(place(money('tip', FAILED, old)))
  // The first look still shows record 1 alone, and record 2 turns up in the next. The order must
  // look once more after prepare, or it would send the tip a second time.
  const again = { ...money('tip', 'another', old, both), prepare: async () => true as const }
  expect([await place(again), again.send.mock.calls.length]).toEqual(['done', 0])
})

test('what came too late for the first try is no refusal of the second', async () => {
  const bonus = order(LOST, old)
  expect(await ended(place(bonus), 10_000)).toBe('unknown')
  bonus.send.mockRejectedValue(REFUSED)
  // Record 2 was not there before the first sending, so it outweighs the refusal of the second:
  // the player got his bonus.
  bonus.look.mockResolvedValue(both)
  expect(await ended(place(bonus))).toBe('done')
  expect(told).toEqual(['order_checking', 'now: bonus 2'])
})

test('a yes that may be about the equal order of a moment ago is looked into', async () => {
  const recent = [trace('1', Date.now())]
  const two = [trace('2', Date.now()), ...recent]
  const tip = money('tip', '', recent, recent, two)
  await ended(place({ ...tip, keyOf: 'unsaid' }))
  // Both records are there before this second tip, so its yes comes with no new one and may repeat
  // the answer to the first. After a fruitless search it counts as not gone through.
  await ended(place({ ...money('tip', '', two), keyOf: 'unsaid' }), 100_000)
  expect(told).toEqual([
    'now: bonus 2',
    'order_checking',
    '\u2068₱500\u2069: This did not go through. Please try again.',
  ])
})

test('an answer that speaks of an older order tells that nothing has gone out again', async () => {
  // The answer names record 1, which was in the list before the sending, so it is told as 'before'
  // and not as 'now'.
  await place({ ...order('1', old), keyOf: (key) => key })
  expect(told).toEqual(['before: 1'])
})

test('what is found once the player has left still answers him when he is back', async () => {
  const about = {}
  const tip = { ...money('tip', LOST, old), about }
  tip.look.mockImplementation(async () => {
    if (!tip.send.mock.calls.length) return old
    // The player changes while a look is still running. What it finds must not be told to the next
    // one, but has to remain for follow() to tell later.
    session.user = new UserModel({ token: 'other' })
    return both
  })
  await ended(place(tip))
  expect(told).toEqual([])
  session.user = new UserModel({ token: 'one again' })
  follow({ ...tip, look: async () => both })
  await vi.advanceTimersByTimeAsync(5000)
  expect(told).toEqual(['late: bonus 2'])
})

test('a player who has left hears nothing, and nobody asks for him', async () => {
  const bonus = order(LOST, old)
  bonus.send.mockImplementation(async () => {
    session.user = new UserModel({ token: 'other' })
    throw LOST
  })
  // The one look counted is the one before the sending. After the change of player there are no
  // more, even in 30 seconds.
  expect([await ended(place(bonus)), told, bonus.look.mock.calls.length]).toEqual(['dropped', [], 1])
})
