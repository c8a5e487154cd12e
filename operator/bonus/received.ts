import type { Decimal } from 'decimal.js'
import { convert, money } from '../money'
import type { Player } from '../players'
import { seededRandom, DAY, HOUR, timeText } from '../records'
import { cashOutsOf } from '../turntable/cash_outs'
import { idOf, isDemoPlayer } from './state'
import { Kind } from './terms'
import { taskIdOf } from './texts'

interface Received {
  kind: Kind
  /** The id of the player's task; absent if he got the bonus without one. */
  task?: number
  /** Absent if there is only one task of this kind. */
  taskId?: number
  time: number
  currency: string
  amount: string
  /** For the gift of a VIP level. */
  level?: number
  /** For a cashback: the start of the day when the player made the bets. */
  day?: number
}

/** The bonuses that a player has received, the newest first. */
const ownOf = (player: Player): Received[] =>
  (player.more.received ??= isDemoPlayer(player) ? sample(player) : [])

export const addRecord = (player: Player, about: Omit<Received, 'time'>) =>
  ownOf(player).unshift({ ...about, time: Date.now() })

/** Sample data for the demo player. */
function sample({ areaCurrency: currency }: Player): Received[] {
  const { between, pick } = seededRandom(21)
  const kinds = [
    Kind.cashback,
    Kind.cashback,
    Kind.deposit,
    Kind.code,
    Kind.rain,
    Kind.message,
    Kind.platform,
  ]
  const once = [Kind.vip, Kind.rescue, Kind.phone, Kind.email, Kind.vip, Kind.download]
  let time = Date.now() - 2 * DAY
  let level = 3
  return Array.from({ length: 64 }, (_, i) => {
    time -= between(6, 22) * HOUR
    const kind = i % 9 === 8 && once.length ? once.shift()! : pick(kinds)
    const amount: Decimal.Value = convert(between(20, 600) / 100, 'USD', currency)
    return {
      kind,
      time,
      currency,
      amount: money(amount, currency),
      level: kind === Kind.vip ? --level : undefined,
      day: kind === Kind.cashback ? time - DAY : undefined,
    }
  })
}

export function receivedBy(player: Player): Received[] {
  const fromWheel = cashOutsOf(player).map((one) => ({ ...one, kind: Kind.wheel }))
  return [...ownOf(player), ...fromWheel].sort((a, b) => b.time - a.time)
}

export const receivedRow = (player: Player) => (one: Received) => ({
  taskId: one.taskId ?? taskIdOf(one.kind),
  taskPushId: one.task ?? idOf(player, `received-${one.time}`),
  taskType: one.kind,
  createTime: timeText(one.time),
  rebateCashDate: one.day === undefined ? null : timeText(one.day),
  currency: one.currency,
  bonus: one.amount,
  taskName: null,
  vipLevel: one.level ?? null,
})
