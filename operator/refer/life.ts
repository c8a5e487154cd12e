import { avatars } from '../avatars'
import { accountOf } from '../account/accounts'
import { betsOf } from '../bets'
import { look } from '../bonus/doings'
import { allGames } from '../games/catalogue'
import { convert, money } from '../money'
import { people } from '../people'
import { addPlayer, type Player } from '../players'
import { settleDeposit } from '../wallet/deposits'
import { type Deposit, orderNumber } from '../wallet/entries'
import { ledgerOf } from '../wallet/ledger'
import { join, memberOf } from './team'
import { CURRENCY } from './terms'

/** Pays money into a player's wallet, as a deposit does that went well. */
export function deposit(player: Player, pesos: number, currency = player.areaCurrency) {
  const amount = money(convert(pesos, CURRENCY, currency), currency)
  const order = { orderNumber: orderNumber('D'), time: Date.now(), currency, amount, way: 'BANK', form: {} }
  const made: Deposit = { ...order, status: 2 }
  ledgerOf(player).deposits.unshift(made)
  settleDeposit(player, made, true)
  look()
}

/** Plays a round and loses. */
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
  look()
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

/** Somebody follows a player's invitation, and plays like the others from then on. */
export function invite(parent: Player, username = `${NAMES[friends % NAMES.length]}${10 + friends}`) {
  friends++
  const player = addPlayer({ username, wallets: [], more: { bets: [] } })
  accountOf(player).headImg = avatars[friends % avatars.length]!
  people.push(player)
  return join(player, parent)
}

const AMOUNTS = [300, 500, 500, 1000, 1500, 3000]
const pick = <T>(choices: readonly T[]) => choices[Math.floor(Math.random() * choices.length)]!
setInterval(() => {
  const player = pick(people)
  // In pesos, so that the sum stays round for whoever has invited him.
  if (memberOf(player)) deposit(player, pick(AMOUNTS), CURRENCY)
}, 20_000).unref()
