/*
 * Holds bonus codes in memory and pays a player for redeeming one. The checks all come before the
 * first change, so a refusal leaves the code, the balance and the records as they were.
 */
import { Refusal } from '../core'
import { book } from '../money'
import type { Player } from '../players'
import { DAY } from '../records'
import { round } from '../wallet/channels'
import { balanceChanged } from '../wallet/ledger'
import { addTurnover } from '../wallet/turnover'
import { addRecord } from './received'
import { Kind } from './terms'

interface Code {
  /** In US dollars. */
  worth: number
  until: number
  /** How many players can redeem it. */
  places: number
  /**
   * Serves both limits: membership stops a second redemption, and the size is compared with the
   * places.
   */
  by: Set<Player>
}

const codes = new Map<string, Code>()
/**
 * Codes are stored in upper case because redeem looks them up that way. Without options a code is
 * worth one dollar, lasts 30 days and has no limit on players.
 */
export const addCode = (code: string, { worth = 1, until = Date.now() + 30 * DAY, places = Infinity } = {}) =>
  void codes.set(code.toUpperCase(), { worth, until, places, by: new Set() })

addCode('KELVO50')
addCode('LUCKY7', { worth: 7 })
addCode('FULLHOUSE', { places: 0 })
addCode('SUMMER26', { until: Date.now() - DAY })

export function redeem(player: Player, text: unknown) {
  const code = codes.get(String(text).trim().toUpperCase())
  if (!code) throw new Refusal(500, 'This code does not exist. Please check how it is spelt.')
  if (code.by.has(player)) throw new Refusal(500, 'You have redeemed this code already')
  if (code.until < Date.now()) throw new Refusal(500, 'This code has expired')
  if (code.by.size >= code.places) throw new Refusal(500, 'All bonuses of this code have been taken')
  code.by.add(player)
  const { areaCurrency: currency } = player
  const amount = round(code.worth, currency)
  book(player, currency, amount)
  addTurnover(player, currency, amount, 1)
  addRecord(player, { kind: Kind.code, currency, amount })
  balanceChanged(player)
  return { amount, currency }
}
