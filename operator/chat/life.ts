/*
 * Makes made-up players talk, share bets and give money in the chat rooms. `advance` works through
 * a room's queue in `plans`, and a timer calls it for rooms that somebody has open. When the queue
 * is empty, it plans a call of `next`, which draws an event; the event may post at once and queue
 * follow-ups. `answer` and the gift listener queue their replies there too, while `happen` and
 * `burst` go past the queue. Each act gets the time it was due, so the same code invents past talk
 * and speaks live.
 */
import { type Bet, betRow, betsOf, payoutOf } from '../bets'
import { allGames } from '../games/catalogue'
import { tabs } from '../games/tabs'
import { activities } from '../jackpot/activities'
import { winnersOf } from '../jackpot/winners'
import { convert } from '../money'
import { bots } from '../bots'
import type { Player } from '../players'
import { MINUTE } from '../records'
import { onGift, pastGift, rainFromOther, tipFromOther } from './gifts'
import { gifIds } from './gifs'
import { isSaid, type Phrase, REACTIONS, say, TOPICS } from './phrases'
import { allRooms, globalRoom, isHeard, isLive, isMuted, languageOf, post, type Room } from './rooms'

/** How much the made-up players talk: 0 not at all, 1 calmly, 5 a lot. */
export const pace = { value: 1 }
/** How far back talk is invented when somebody opens a room that nobody has watched. */
const CATCH_UP = 25 * MINUTE
const EMOJI = ['😂', '😄', '🍀', '🔥', '🙌', '😅', '💚', '🎰']

const pick = <T>(choices: readonly T[]) => choices[Math.floor(Math.random() * choices.length)]!
const shuffled = <T>(choices: readonly T[]) =>
  choices
    .map((one) => ({ one, order: Math.random() }))
    .sort((a, b) => a.order - b.order)
    .map(({ one }) => one)
const seconds = (low: number, high: number) => (low + Math.random() * (high - low)) * 1000

type Act = (time: number) => void
const plans = new Map<Room, { time: number; act: Act }[]>()

/**
 * Puts a new list in the map instead of changing the old one, so a list read earlier lacks later
 * plans. Acts due at the same time keep the order in which they were planned.
 */
function plan(room: Room, time: number, act: Act) {
  const own = plans.get(room) ?? []
  plans.set(
    room,
    [...own, { time, act }].sort((a, b) => a.time - b.time),
  )
}

const speakersIn = (room: Room, ...not: Player[]) =>
  shuffled(room.regulars).filter((player) => !isMuted(player, room) && !not.includes(player))

function speak(room: Room, sender: Player, phrase: Phrase, language: string, time: number, to?: Player) {
  const games = room.tag ? allGames.filter(room.tag.holds).slice(0, 12) : allGames.slice(0, 40)
  const values = { game: pick(games).name, n: String(pick([12, 18, 25, 40, 64, 85, 120, 250])) }
  // The name goes first and the emoji last, each set off by a space, because `translate` expects
  // them there.
  const words = (to ? `@${to.username} ` : '') + say(phrase, language, values)
  const message = Math.random() < 0.25 ? `${words} ${pick(EMOJI)}` : words
  post(room, sender, { type: 'chat_message_text', message }, time)
}

/** Starts a conversation: one player says something, others answer. */
function talk(room: Room, time: number) {
  const [host, ...guests] = speakersIn(room)
  const [opener, ...answers] = pick(TOPICS)
  if (!host) return
  const language = room.language || (Math.random() < 0.6 ? 'en' : languageOf(host))
  speak(room, host, opener!, language, time)
  let later = time
  for (const [i, answer] of shuffled(answers)
    .slice(0, pick([1, 1, 2, 3]))
    .entries()) {
    const guest = guests[i]
    if (!guest) return
    // In a room without a language, a guest joins in the language of the conversation only if it
    // is his own. After a Portuguese opener, a player from BR answers in Portuguese and one from
    // TH in English.
    const own = room.language || (languageOf(guest) === language ? language : 'en')
    const to = Math.random() < 0.35 ? host : undefined
    later += seconds(4, 11) / (pace.value || 1)
    plan(room, later, (now) => speak(room, guest, answer, own, now, to))
  }
}

function showGif(room: Room, time: number) {
  const [sender] = speakersIn(room)
  if (sender) post(room, sender, { type: 'chat_message_text', message: `gif:${pick(gifIds)}` }, time)
}

const betData = (bet: Bet) => ({
  ...betRow(bet),
  type: 'chat_game_bet',
  gameCode: String(bet.game.baseId),
  rewardCurrency: bet.currency,
})
const hasWon = (bet: Bet) => Number(payoutOf(bet)) > Number(bet.stake)

/** Lets somebody share one of his bets, mostly a win. */
function showBet(room: Room, time: number) {
  const [sender, friend] = speakersIn(room)
  const bet = sender && betsOf(sender).find((one) => hasWon(one) || Math.random() < 0.05)
  if (!bet) return
  post(room, sender, betData(bet), time)
  if (friend && Number(bet.multiple) > 4)
    plan(room, time + seconds(3, 7), (now) =>
      speak(room, friend, REACTIONS.bravo, room.language || 'en', now, sender),
    )
}

/** Shares the latest prize of a draw that the room hasn't seen yet. */
function showJackpot(room: Room, time: number) {
  const draw = activities.find(({ type }) => type === 2)
  const isNew = ({ id }: { id: unknown }) => !room.messages.some(({ data }) => data.rewardId === id)
  const winner = draw && winnersOf(draw).find((one) => bots.includes(one.player) && isNew(one))
  if (!winner) return
  const { id, player, game, level, dollars } = winner
  const data = {
    type: 'chat_jackpot_share',
    username: player.username,
    jackpotType: 2,
    rewardLevel: level,
    rewardId: id,
    jackpotActivityId: draw.id,
    rewardAmount: convert(dollars, 'USD', player.areaCurrency),
    rewardCurrency: player.areaCurrency,
    gameName: game.name,
    tagSlugList: tabs
      .filter(({ holds }) => holds(game))
      .map(({ slug, names }) =>
        JSON.stringify({ slug, nameList: names.map(({ language, text }) => ({ language, name: text })) }),
      ),
  }
  post(room, player, data, time)
}

function giveTip(room: Room, time: number) {
  const [sender, receiver] = speakersIn(room)
  if (!sender || !receiver) return
  const dollars = pick([0.2, 0.5, 1, 2])
  // A live tip moves money and may be refused. A tip in the invented past is only shown.
  if (isLive(time)) tipFromOther(room, sender, receiver, dollars)
  else pastGift(room, sender, [receiver], dollars, time)
}

function giveRain(room: Room, time: number) {
  const [sender, ...others] = speakersIn(room)
  if (!sender || others.length < 2) return
  const [dollars, count] = [pick([5, 10, 20]), pick([6, 9, 12, 18])]
  if (isLive(time)) rainFromOther(room, sender, dollars, count)
  else pastGift(room, sender, others.slice(0, count), dollars, time)
}

// Made-up receivers say thanks, at most three of them, each 2 to 6 seconds after the one before.
// Past gifts don't come here, as `pastGift` tells no listeners.
onGift((room, giver, receivers) => {
  const phrase = receivers.length > 1 ? REACTIONS.rain : REACTIONS.thanks
  const polite = receivers.filter((player) => bots.includes(player) && !isMuted(player, room))
  let later = Date.now()
  for (const player of polite.slice(0, 3)) {
    later += seconds(2, 6)
    plan(room, later, (now) => speak(room, player, phrase, room.language || languageOf(player), now, giver))
  }
})

/** What can happen in a room, and how likely it is. */
const EVENTS = {
  rain: [giveRain, 0.015],
  tip: [giveTip, 0.03],
  jackpot: [showJackpot, 0.015],
  bet: [showBet, 0.08],
  gif: [showGif, 0.1],
  talk: [talk, 1],
} as const
export type EventName = keyof typeof EVENTS
export const happen = (room: Room, name: EventName, time = Date.now()) => EVENTS[name][0](room, time)

function next(room: Room, time: number) {
  // `chance` runs down through the table until it falls below 0. With 0.05 it goes to 0.035 after
  // rain, 0.005 after tip and -0.01 after jackpot, so a jackpot is shared. The first five use up
  // 0.24; `talk` takes the rest and has to stay last, as nothing after it would get a turn.
  let chance = Math.random()
  for (const [act, likely] of Object.values(EVENTS)) {
    chance -= likely
    if (chance < 0) return act(room, time)
  }
}

/** Carries out what is due in a room, and plans what happens next. */
export function advance(room: Room) {
  // A new channel has no visitors yet.
  if (!room.crowd) return
  const now = Date.now()
  // At pace 0 a room that has messages stays still, but an empty one still gets its invented past.
  if (!pace.value && room.messages.length) return
  // At pace 1 the global room gets something new after 3 to 12 seconds, other rooms after about 9
  // to 34.
  const goOn = (time: number) =>
    plan(room, time + seconds(3, 12) / ((room === globalRoom ? 1 : 0.35) * (pace.value || 1)), (due) =>
      next(room, due),
    )
  // Without plans, or when the next one is over 25 minutes late, the old queue is dropped and the
  // past starts 25 minutes ago. Otherwise all the unwatched time would be made up. From here on
  // the queue holds at least one plan, which the loop relies on.
  if ((plans.get(room)?.[0]?.time ?? 0) < now - CATCH_UP) {
    plans.delete(room)
    goOn(now - CATCH_UP)
  }
  for (;;) {
    const [due, ...others] = plans.get(room)!
    if (due!.time > now) return
    // The rest of the queue is stored first, because the act may plan follow-ups. A new event is
    // planned only once the queue is empty, so a conversation ends before the next begins.
    plans.set(room, others)
    due!.act(due!.time)
    if (!plans.get(room)!.length) goOn(due!.time)
  }
}

setInterval(() => {
  for (const room of allRooms()) if (isHeard(room)) advance(room)
}, 400).unref()

/** Lets a made-up player answer a message, in the language of the player who wrote it. */
export function answer(room: Room, player: Player, text: string, language: string) {
  if (!pace.value) return
  const called = bots.find(({ username }) => text.startsWith(`@${username} `))
  const friend = called && !isMuted(called, room) ? called : speakersIn(room)[0]
  // The order of the tests counts: "Hi, how are you?" is taken as a greeting, not as a question.
  const phrase =
    isSaid(REACTIONS.hello, text) || /^(hi|hey)\b/i.test(text)
      ? REACTIONS.hello
      : isSaid(REACTIONS.thanks, text)
        ? REACTIONS.welcome
        : /[?？؟]/.test(text)
          ? REACTIONS.unsure
          : pick([REACTIONS.agree, REACTIONS.luck])
  // A message to nobody in particular may stay without an answer.
  if (!friend || (!called && Math.random() < 0.35)) return
  const later = Date.now() + seconds(2, 6)
  plan(room, later, (now) => speak(room, friend, phrase, language, now, player))
  if (Math.random() < 0.06) plan(room, later + seconds(5, 15), () => tipFromOther(room, friend, player, 0.5))
}

/** The demo player ignores none of these, so that he gets every message. */
const NOT_IGNORED = bots.slice(0, 16)

/** Sends `each` messages a second for `lasting` seconds, to measure how fast the app shows them. */
export async function burst(room: Room, each: number, lasting: number) {
  const start = Date.now()
  for (let said = 0; said < each * lasting;) {
    // Counts from the clock, not from the rounds of the loop, so a late timer is made up for. With
    // 50 a second, 8 messages are due after 150 ms, however many rounds have passed.
    const due = Math.min(each * lasting, Math.ceil(((Date.now() - start) / 1000) * each))
    for (; said < due; said++)
      speak(
        room,
        pick(NOT_IGNORED),
        pick(TOPICS.flat()),
        room.language || pick(['en', 'en', 'fil', 'pt']),
        Date.now(),
      )
    await new Promise((done) => setTimeout(done, 4))
  }
}
