/*
 * Works out a day's cashback from the bets that betsOf holds, grouped by rebate. Stakes are
 * converted to the player's currency before they are added up.
 */
import { Decimal } from 'decimal.js'
import { betsOf } from '../bets'
import { convert, money, sum } from '../money'
import type { Player } from '../players'
import { dayText } from '../records'
import { REBATES, rebateOf } from '../refer/terms'

/** What a player has bet on a day, by kind of game, and the cashback for it. */
export function cashbackOn(player: Player, day: string) {
  const { areaCurrency: currency } = player
  const bets = betsOf(player).filter(({ time }) => dayText(time) === day)
  return REBATES.map((rebate, i) => {
    const own = bets.filter((bet) => rebateOf(bet) === i)
    const turnover = sum(own.map((bet) => convert(bet.stake, bet.currency, currency)))
    // The rate is in percent: 1235.25 at 0.8 gives 9.882, which becomes 9.88.
    const cashBack = money(new Decimal(turnover).times(rebate.cashback).div(100), currency)
    return { rebate, turnover: turnover.toFixed(), cashBack, currency }
  }).filter(({ turnover }) => Number(turnover))
}

/**
 * Adds the amounts already rounded per group, so the total matches the rows.
 */
export const cashbackOf = (player: Player, day: string) =>
  sum(cashbackOn(player, day).map(({ cashBack }) => cashBack)).toFixed()
