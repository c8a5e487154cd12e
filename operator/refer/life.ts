import { avatars } from '../avatars'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { reportActions } from '../bonus/actions'
import { allGames } from '../games/catalogue'
import { convert, money } from '../money'
import { bots } from '../bots'
import { addPlayer, type Player } from '../players'
import { settleDeposit } from '../wallet/deposits'
import { type Deposit, orderNumber } from '../wallet/entries'
import { ledgerOf } from '../wallet/ledger'
import { join, memberOf } from './team'
import { CURRENCY } from './terms'

/** Makes a deposit for a player and pays it. */
export function deposit(player: Player, pesos: number, currency = player.areaCurrency) {
  const amount = money(convert(pesos, CURRENCY, currency), currency)
  const order = {
    orderNumber: orderNumber('D'),
    time: Date.now(),
    currency,
    amount,
    method: 'BANK',
    form: {},
  }
  const made: Deposit = { ...order, status: 2 }
  ledgerOf(player).deposits.unshift(made)
  settleDeposit(player, made, true)
  reportActions()
}

/** Makes a bet for a player, who loses it. */
export function bet(player: Player, pesos: number) {
  const { areaCurrency: currency } = player
  const bets = betsOf(player)
  const number = Number(bets[0]?.orderNo.slice(-5) ?? 0) + 1
  bets.unshift({
    orderNo: `${player.id}${String(number).padStart(5, '0')}`,
    player,
    game: allGames.find(({ kind }) => kind === 'slots')!,
    gameType: 1,
    time: Date.now(),
    currency,
    stake: money(convert(pesos, CURRENCY, currency), currency),
    multiple: '0',
  })
  reportActions()
}

const NAMES = [
  'Amihan',
  'Dalisay',
  'Kidlat',
  'Ligaya',
  'Makisig',
  'Tala',
  'Sinag',
  'Bituin',
  'Hiraya',
  'Luntian',
]
let friends = 0

/** Adds a made-up player who has followed an invitation. He makes deposits and bets like all the others. */
export function invite(parent: Player, username = `${NAMES[friends % NAMES.length]}${10 + friends}`) {
  friends++
  const player = addPlayer({ username, wallets: [], more: { bets: [] } })
  accountOf(player).headImg = avatars[friends % avatars.length]!
  bots.push(player)
  return join(player, parent)
}

const AMOUNTS = [300, 500, 500, 1000, 1500, 3000]
const pick = <T>(choices: readonly T[]) => choices[Math.floor(Math.random() * choices.length)]!
setInterval(() => {
  const player = pick(bots)
  // In pesos, because the inviter sees the amount in pesos, where it should be round.
  if (memberOf(player)) deposit(player, pick(AMOUNTS), CURRENCY)
}, 20_000).unref()
