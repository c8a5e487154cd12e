import { randomBytes } from 'node:crypto'

export interface Wallet {
  currency: string
  /** 1 crypto, 2 fiat. */
  type: 1 | 2
  /** Balances as decimal texts. `wallet` can be spent, `lockWallet` is a locked bonus. */
  wallet: string
  lockWallet: string
  safeWallet: string
}

export interface Player {
  id: number
  username: string
  /** A name that the player can log in with, like his e-mail address and phone number. */
  accountName: string
  email: string
  mobile: string
  mobileArea: string
  password: string
  areaCode: string
  areaCurrency: string
  vipLevel: number
  inviteCode: string
  status: 0 | 1
  wallets: Wallet[]
  /** Further data, added by the files that need it. */
  more: Record<string, any>
}

const players = new Map<number, Player>()
const tokens = new Map<string, number>()
let nextId = 10_482_117

const fiat = (currency: string, wallet: string, lockWallet = '0'): Wallet => ({
  currency,
  type: 2,
  wallet,
  lockWallet,
  safeWallet: '0',
})
const crypto = (currency: string, wallet: string): Wallet => ({ ...fiat(currency, wallet), type: 1 })

export function addPlayer(about: Partial<Player>): Player {
  const id = nextId++
  const player: Player = {
    id,
    username: `Player${id}`,
    accountName: '',
    email: '',
    mobile: '',
    mobileArea: '',
    password: '',
    areaCode: 'PH',
    areaCurrency: 'PHP',
    vipLevel: 0,
    inviteCode: id.toString(36).toUpperCase(),
    status: 0,
    wallets: [
      fiat('PHP', '0'),
      fiat('USD', '0'),
      crypto('USDT', '0'),
      crypto('BTC', '0'),
      crypto('ETH', '0'),
    ],
    more: {},
    ...about,
  }
  players.set(id, player)
  return player
}

export const allPlayers = () => [...players.values()]
export const playerById = (id: number) => players.get(id) ?? null

export function openSession(player: Player): string {
  const token = randomBytes(24).toString('hex')
  tokens.set(token, player.id)
  return token
}
export const closeSession = (token: string) => tokens.delete(token)
export const playerOf = (token: string) => playerById(tokens.get(token) ?? 0)

// The demo player. Log in as demo@kelvo.test, +63 9171234567 or "demo", with the password "Demo1234".
addPlayer({
  username: 'LuckyMara',
  accountName: 'demo',
  email: 'demo@kelvo.test',
  mobile: '9171234567',
  mobileArea: '63',
  password: 'Demo1234',
  vipLevel: 3,
  wallets: [
    fiat('PHP', '18450.75', '500'),
    fiat('USD', '120.4'),
    crypto('USDT', '86.25'),
    crypto('BTC', '0.00421873'),
    crypto('ETH', '0.0812'),
  ],
})
