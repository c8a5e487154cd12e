/*
 * Works out how far a player has met the betting demands on deposits and bonuses. The entries live
 * in the player's ledger, while the bets needed and the status are derived anew on each read, both
 * for the rows sent out and for the sum that can block a withdrawal. That sum leaves out expired
 * entries and starts from 0, so it also works when no entry is open.
 */
import { Decimal } from 'decimal.js'
import type { Player } from '../players'
import type { Turnover } from './entries'
import { ledgerOf } from './ledger'

/**
 * Done is tested first, so a completed entry stays Done even when it is marked as expired. With
 * 420 played of 200 × 8 = 1600, `expired` decides.
 */
function turnoverState({ amount, multiple, played, expired }: Turnover) {
  const needed = new Decimal(amount).times(multiple)
  const status = needed.lte(played)
    ? 'Done'
    : expired
      ? 'Expired'
      : Number(played)
        ? 'Ongoing'
        : 'Not_Started'
  return { needed, status }
}

export const turnoverRow = (player: Player) => (one: Turnover) => {
  const { needed, status } = turnoverState(one)
  const type = one.isDeposit ? 1 : 2
  return {
    id: one.id,
    tid: 10,
    playerId: player.id,
    currency: one.currency,
    amount: one.amount,
    needPlayAmount: needed.toFixed(),
    playAmount: one.played,
    waterMultiple: String(one.multiple),
    coinsTimeLong: one.time,
    mosaicStatus: status,
    mosaicType: type,
    displayType: type,
  }
}

/** How much the player still has to bet in a currency before he can withdraw. */
export const turnoverLeft = (player: Player, currency: string) =>
  Decimal.sum(
    0,
    ...ledgerOf(player)
      .turnover.filter((one) => one.currency === currency)
      .map((one) => ({ one, ...turnoverState(one) }))
      .filter(({ status }) => status === 'Ongoing' || status === 'Not_Started')
      .map(({ one, needed }) => needed.minus(one.played)),
  )

/** Adds a bonus that has to be bet `multiple` times before it can be withdrawn. */
export function addTurnover(player: Player, currency: string, amount: string, multiple: number) {
  const { turnover } = ledgerOf(player)
  // Six entries give the id 9007, the next one 9008. Ids stay unique only as long as entries
  // aren't removed.
  const entry = { id: 9001 + turnover.length, time: Date.now(), currency, amount, multiple, played: '0' }
  turnover.unshift({ ...entry, isDeposit: false })
}
