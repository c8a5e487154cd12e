/*
 * Pays out claimable tasks by their reward ids. Ids are first resolved to tasks, then wheel
 * cash-outs are made, and only then are the tasks booked, so an id that find rejects stops the
 * claim before money moves.
 */
import { Refusal } from '../core'
import { book } from '../money'
import type { Player } from '../players'
import { cashOut } from '../turntable/cash_outs'
import { balanceChanged } from '../wallet/ledger'
import { addTurnover } from '../wallet/turnover'
import { addRecord } from './received'
import { stateOf } from './state'
import { Kind } from './terms'
import { numberOf, rewardId, Status, type Task, tasksOf } from './tasks'

function find(player: Player, id: string): Task {
  const tasks = tasksOf(player).filter(({ status }) => status === Status.claimable)
  const task = tasks.find(({ key }) => rewardId(player, key) === id)
  if (task) return task
  // Claimed keys are kept so that a repeated claim gets a different message from an expired or
  // unknown one.
  const isClaimed = [...stateOf(player).claimed].some((key) => rewardId(player, key) === id)
  throw new Refusal(
    10140001,
    isClaimed ? 'This bonus has been claimed already' : 'This bonus has ended. Please look for a new one.',
  )
}

function pay(player: Player, task: Task) {
  const { key, kind, taskId, currency, amount, times, level, start } = task
  // Marking the key is what keeps the task from being paid again.
  stateOf(player).claimed.add(key)
  if (kind === Kind.rescue) player.more.rescue.reward.received = true
  book(player, currency, amount)
  addTurnover(player, currency, amount, times)
  const day = kind === Kind.cashback ? start : undefined
  addRecord(player, { kind, task: numberOf(player, task), taskId, currency, amount, level, day })
}

/** Pays out rewards, each once. If one of them can't be claimed, none is paid. */
export function claim(player: Player, ids: string[]) {
  // Ids with a W go to cashOut. The set drops repeated ids among the rest, which would otherwise
  // be paid twice.
  const others = new Set(ids.filter((id) => !id.startsWith('W')))
  const tasks = [...others].map((id) => find(player, id))
  for (const id of ids)
    if (!others.has(id) && !cashOut(player, id)) throw new Refusal(10140016, 'This bonus has changed')
  for (const task of tasks) pay(player, task)
  balanceChanged(player)
}
