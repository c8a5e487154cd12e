/*
 * Runs the first-deposit bonus from offer to payout. While a wallet holds a locked amount,
 * reported bets add to the player's progress, and firstDepositOf compares that with the turnover
 * needed. The bonus ends when finish pays it, or when cancel drops it on request or after the
 * deadline. Both go through release, which checks the id and resets the state.
 */
import { Decimal } from 'decimal.js'
import { Refusal } from '../core'
import { gamesFor } from '../games/lists'
import { book, convert } from '../money'
import type { Player } from '../players'
import { DAY } from '../records'
import { balanceChanged, ledgerOf, notify } from '../wallet/ledger'
import { onActions } from './actions'
import { addRecord } from './received'
import { stateOf } from './state'
import { FIRST_DEPOSIT_TASK, firstDepositIn, Kind, TURNOVER } from './terms'

/**
 * Stands in a list of game ids for every game, so code that reads gameIds has to test for it
 * before searching the list.
 */
const ALL_GAMES = -1
const UNLOCKING = 30 * DAY

/** The wallet that holds a locked bonus. Bets unlock it. */
const lockedIn = (player: Player) => player.wallets.find(({ lockWallet }) => Number(lockWallet) > 0)
const endOf = (player: Player) => {
  const state = stateOf(player)
  // The deadline is set when it is first asked for and then kept, so the 30 days count from that
  // call.
  return (state.unlockUntil ??= Date.now() + UNLOCKING)
}

/** The games whose bets count for the bonus: all, or those of a tag. */
function gamesOf({ more: { bonusGames: tag } }: Player) {
  if (!tag) return { gameIds: [ALL_GAMES] }
  const gameIds = gamesFor({ tagSlug: tag }).map(({ baseId }) => baseId)
  return { gameType: 2, gameTypeIds: [tag], gameIds }
}

/** The state of the first-deposit bonus: on offer, or locked while the player bets it. `null` without either. */
export function firstDepositOf(player: Player) {
  // An expired bonus is dropped before anything is read, and the wallet is looked up again
  // afterwards. cancel doesn't call this function, so there is no loop.
  if (lockedIn(player) && endOf(player) <= Date.now()) cancel(player, player.id)
  const wallet = lockedIn(player)
  // A paid deposit without a locked amount means that the offer is over.
  if (!wallet && ledgerOf(player).deposits.some(({ status }) => status === 1)) return null
  const rewardCurrency = wallet?.currency ?? player.areaCurrency
  const { tiers, least, limit } = firstDepositIn(player.areaCurrency)
  const here = (amount: number) => Number(convert(amount, player.areaCurrency, rewardCurrency))
  const shared = {
    taskId: FIRST_DEPOSIT_TASK,
    taskPushId: player.id,
    rewardCurrency,
    maxBonus: here(limit),
    minRechargeAmount: here(least),
    isLock: true,
    ...gamesOf(player),
  }
  if (!wallet)
    return {
      ...shared,
      status: 1,
      firstChargeRebateConfigList: tiers.map(({ ratio, min, max }, i) => ({
        key: String(i + 1),
        bonusRatio: ratio,
        minRechargeAmount: min,
        maxRechargeAmount: max,
      })),
    }
  const needed = new Decimal(wallet.lockWallet).times(TURNOVER)
  // The cap makes the test for equality below reliable: 505.01 bet against 505 needed counts as
  // 505 and gives status 3.
  const played = Decimal.min(stateOf(player).played, needed)
  return {
    ...shared,
    status: played.eq(needed) ? 3 : 2,
    rewardAmount: Number(wallet.lockWallet),
    codingAmount: played.toNumber(),
    waterAmount: needed.toNumber(),
    asOfTime: endOf(player),
    asOfExpireTime: Math.max(0, Math.trunc((endOf(player) - Date.now()) / 1000)),
  }
}

/** Wallets in the currency of this bonus can only be used in the games that count for it. */
export function isLockedGame(player: Player, baseId: number, currency: string) {
  // Without a bonus the currency is undefined, which matches no wallet, so no game is locked.
  const { gameIds = [ALL_GAMES], rewardCurrency } = firstDepositOf(player) ?? {}
  return rewardCurrency === currency && gameIds[0] !== ALL_GAMES && !gameIds.includes(baseId)
}

/**
 * Checks the claim but changes nothing until empty is called, which lets finish pay in between.
 * The amount is copied out first and survives the reset.
 */
function release(player: Player, id: unknown) {
  const wallet = lockedIn(player)
  if (!wallet || Number(id) !== player.id) throw new Refusal(500, 'There is no bonus to unlock')
  const { currency, lockWallet: amount } = wallet
  return {
    currency,
    amount,
    empty() {
      wallet.lockWallet = '0'
      // Clearing progress and deadline makes a later bonus start from zero with its own 30 days.
      Object.assign(stateOf(player), { played: '0', unlockUntil: undefined })
      balanceChanged(player)
    },
  }
}

/** Pays out a bonus that the player has bet often enough. */
export function finish(player: Player, id: unknown) {
  const { currency, amount, empty } = release(player, id)
  // If the deadline has passed, this call cancels the bonus itself, so the status is not 3 and
  // nothing is paid.
  if (firstDepositOf(player)?.status !== 3)
    throw new Refusal(500, 'Please play this bonus through before you claim it')
  book(player, currency, amount)
  addRecord(player, { kind: Kind.firstDeposit, task: player.id, currency, amount })
  empty()
}

export function cancel(player: Player, id: unknown) {
  release(player, id).empty()
  notify(player, 'push_locked_amount_extraction_end', {})
}

onActions({
  bet(player, { stake, currency, game }) {
    const wallet = lockedIn(player)
    const { gameIds } = gamesOf(player)
    // Bets count only while something is locked, and with a tag only in its games.
    if (!wallet || (gameIds[0] !== ALL_GAMES && !gameIds.includes(game.baseId))) return
    const state = stateOf(player)
    // Stakes are added in the currency of the locked wallet, won or lost alike. The sum may pass
    // the goal.
    state.played = new Decimal(state.played).plus(convert(stake, currency, wallet.currency)).toFixed()
  },
})
