import { createHash } from 'node:crypto'
import { Decimal } from 'decimal.js'
import { Refusal } from '../core'
import { convert, isCrypto, money } from '../money'
import type { Player } from '../players'

/** How people pay in a country, by the codes of the API: name, colour, line icon. */
const WAYS: Record<string, [name: string, colour: string, icon: string]> = {
  BANK: ['Bank transfer', '#3e6bb5', 'landmark'],
  GCash: ['GCash', '#1668e3', 'smartphone'],
  Maya: ['Maya', '#14a35f', 'smartphone'],
  GrabPay: ['GrabPay', '#0f9d58', 'wallet'],
  UPI: ['UPI', '#e07a2f', 'qr-code'],
  IMPS: ['IMPS', '#8d5bd1', 'zap'],
  PIX: ['PIX', '#26a69a', 'qr-code'],
  QRIS: ['QRIS', '#c84550', 'qr-code'],
  OVO: ['OVO', '#6b4bc0', 'wallet'],
  Nequi: ['Nequi', '#b5309a', 'smartphone'],
  Paypal: ['PayPal', '#2b63c4', 'wallet'],
  SEPA: ['SEPA', '#2f59b8', 'landmark'],
  FASTERPAYMENTS: ['Faster Payments', '#a13f6f', 'zap'],
}
export const COUNTER = 'COUNTER'
const SUPPORT = 'SUPPORT'
const OTHERS: typeof WAYS = {
  [COUNTER]: ['Over the counter', '#7a8794', 'store'],
  [SUPPORT]: ['VIP deposit', '#c9973f', 'headset'],
}

const BY_CURRENCY: Record<string, string[]> = {
  PHP: ['GCash', 'Maya', 'GrabPay', 'BANK'],
  USD: ['Paypal', 'BANK'],
  INR: ['UPI', 'IMPS', 'BANK'],
  BRL: ['PIX'],
  IDR: ['QRIS', 'OVO', 'BANK'],
  VND: ['BANK'],
  THB: ['BANK'],
  MXN: ['BANK'],
  COP: ['Nequi', 'BANK'],
  PEN: ['BANK'],
  JPY: ['BANK'],
  EUR: ['SEPA'],
  GBP: ['FASTERPAYMENTS'],
}

const NETWORKS: Record<string, [code: string, name: string, fullName: string, confirmations: number][]> = {
  USDT: [
    ['TRX', 'TRC20', 'TRON (TRC20)', 20],
    ['ETH', 'ERC20', 'Ethereum (ERC20)', 12],
  ],
  BTC: [['BTC', 'BTC', 'Bitcoin', 2]],
  ETH: [['ETH', 'ERC20', 'Ethereum (ERC20)', 12]],
  TRX: [['TRX', 'TRC20', 'TRON (TRC20)', 20]],
}

const BANKS: Record<string, string[]> = {
  PHP: ['BDO Unibank', 'BPI', 'Metrobank', 'Landbank', 'Security Bank', 'UnionBank'],
  INR: ['State Bank of India', 'HDFC Bank', 'ICICI Bank', 'Axis Bank'],
  IDR: ['BCA', 'Bank Mandiri', 'BNI', 'BRI'],
  VND: ['Vietcombank', 'Techcombank', 'BIDV', 'MB Bank'],
  THB: ['Bangkok Bank', 'Kasikornbank', 'Krungthai Bank', 'SCB'],
  MXN: ['BBVA México', 'Santander México', 'Banorte'],
  COP: ['Bancolombia', 'Davivienda', 'Banco de Bogotá'],
  PEN: ['BCP', 'Interbank', 'Scotiabank Perú'],
  JPY: ['MUFG Bank', 'Mizuho Bank', 'SMBC'],
  USD: ['Bank of America', 'Chase', 'Citibank', 'Wells Fargo'],
}
export const banksOf = (currency: string) =>
  (BANKS[currency.toUpperCase()] ?? []).map((name, i) => ({
    id: i + 1,
    bankCode: name.replace(/\W/g, '').slice(0, 8).toUpperCase(),
    name,
  }))

export const wayName = (code: string) => ({ ...WAYS, ...OTHERS })[code]?.[0] ?? code
export const tile = (code: string) => ({ ...WAYS, ...OTHERS })[code]

// The id of a channel tells its currency and way.
const CODES = [...Object.keys(BY_CURRENCY), ...Object.keys(NETWORKS)]
const waysOf = (currency: string) =>
  isCrypto(currency)
    ? NETWORKS[currency]!.map(([code]) => code)
    : [...(BY_CURRENCY[currency] ?? []), COUNTER, SUPPORT]
const idOf = (currency: string, way: string) =>
  1000 + CODES.indexOf(currency) * 20 + waysOf(currency).indexOf(way)

export function channelById(id: unknown) {
  const number = Number(id) - 1000
  const currency = CODES[Math.floor(number / 20)]
  const way = currency && waysOf(currency)[number % 20]
  if (!way) throw new Refusal(500, 'This channel is closed')
  return { currency, way }
}

/** An amount of dollars as a round amount of another currency. */
export function round(dollars: number, currency: string) {
  const amount = new Decimal(convert(dollars, 'USD', currency))
  const unit = new Decimal(10).pow(amount.e)
  const lead = [1, 1.5, 2, 3, 5, 7.5, 10].findLast((step) => unit.times(step).lte(amount.times(1.15)))
  return money(unit.times(lead ?? 1), currency)
}

export const limitsOf = (currency: string) =>
  isCrypto(currency)
    ? { min: convert(5, 'USD', currency), max: convert(50_000, 'USD', currency) }
    : { min: round(2, currency), max: round(2_000, currency) }

/** Long round amounts are listed as 200K and 5M. */
const short = (amount: string) => amount.replace(/^(\d{3,}?)000$/, '$1K').replace(/^(\d+)000K$/, '$1M')

const pictureOf = (code: string) => `/operator/pay/${code}.svg`

function fiatWay(currency: string, code: string, sort: number) {
  const { min, max } = limitsOf(currency)
  const amounts = [5, 10, 20, 50, 100, 200, 500, 1000].map((dollars) => round(dollars, currency))
  const isOnline = code !== COUNTER
  const channel = (name: string) => ({
    id: idOf(currency, code),
    alias: name,
    currency,
    img: pictureOf(code),
    isOnline,
    moneyType: 1,
    rechargeList: [...new Set(amounts)].map(short).join(),
    rechargeGiveList: isOnline ? '0,0,2,3,5,5,8,10' : undefined,
    rechargeMin: min,
    rechargeMax: max,
    sort: 1,
    status: 1,
    tid: 10,
    bankAccountList: isOnline
      ? undefined
      : [
          {
            bankCard: '0027 4183 9920',
            bankName: BANKS[currency]?.[0] ?? 'Kelvo Settlement Bank',
            username: 'Kelvo Services Inc.',
            phoneNumber: '+63 2 8123 4567',
            img: pictureOf('BANK'),
          },
        ],
  })
  return {
    hotFlag: sort === 0 ? 1 : 0,
    img: pictureOf(code),
    name: wayName(code),
    fullName: wayName(code),
    list: [channel(code === 'BANK' ? 'Online banking' : wayName(code))],
    network: code,
    rechargeMin: min,
    rechargeMax: max,
    rechargeMaxGive: isOnline ? '10' : '0',
    sort,
    type: code === SUPPORT ? '2' : '1',
  }
}

export const fiatWays = (currency: string) =>
  currency in BY_CURRENCY ? waysOf(currency).map((code, sort) => fiatWay(currency, code, sort)) : []

export const cryptoWays = (currency: string) =>
  (NETWORKS[currency] ?? []).map(([network, name, fullName], sort) => ({
    network,
    name,
    fullName,
    img: `/operator/pay/${network}.svg`,
    list: [{ id: idOf(currency, network), currency, isOnline: true, alias: name, status: 1 }],
    rechargeMin: limitsOf(currency).min,
    rechargeMax: limitsOf(currency).max,
    sort,
    type: '1',
  }))

/** The further fields of a deposit's form. */
export function formOf(id: unknown, mobileArea: string) {
  const { currency, way } = channelById(id)
  if (way === 'BANK')
    return {
      type: 'bankName,name,accountNo',
      code: '',
      rechargeBankVOS: banksOf(currency).map(({ name, ...bank }) => ({ ...bank, bankName: name })),
    }
  if (way === 'Maya' || way === 'Nequi') return { type: 'phone', code: `+${mobileArea}` }
  return way === 'UPI' ? { type: 'name', code: '' } : null
}

/** What a withdrawal in a currency looks like; one row a way of a fiat currency, one for a coin. */
export function cashWays(currency: string, balance: string) {
  const { min, max } = limitsOf(currency)
  const row = {
    currency,
    singleLimitMoneyMin: min,
    singleLimitMoneyMax: max,
    dayLimitMoney: new Decimal(max).times(5).toFixed(),
    fee: '0',
    feeRatio: '2',
    status: 1,
    tid: 10,
    cashExchangeLIst: ['USDT', 'PHP', 'USD']
      .filter((target) => target !== currency)
      .map((target) => ({
        currency,
        exchangeCurrency: target,
        exchangeAmount: convert(balance, currency, target),
        fee: '0',
        feeRatio: '2',
        status: 1,
        tid: 10,
        type: isCrypto(target) ? 1 : 2,
      })),
  }
  const networks = NETWORKS[currency]
  if (networks)
    return [
      {
        ...row,
        id: idOf(currency, networks[0]![0]),
        networks: networks.map(([code]) => code).join(),
        networksList: networks.map(([name, , fullName]) => ({ name, fullName })),
      },
    ]
  return (BY_CURRENCY[currency] ?? []).map((type) => ({
    ...row,
    id: idOf(currency, type),
    type,
    img: pictureOf(type),
    channelTypes: type === 'PIX' ? 'CPF,CNPJ,EMAIL,PHONE,EVP' : undefined,
  }))
}

const BASE58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz'

/** The player's own deposit address on a network. */
export function addressOf(player: Player, network: string) {
  const hash = createHash('sha256').update(`${player.id} ${network}`).digest()
  if (network === 'ETH') return `0x${hash.toString('hex').slice(0, 40)}`
  const letters = [...hash, ...hash].slice(0, 33).map((byte) => BASE58[byte % 58]!)
  return (network === 'TRX' ? 'T' : '1') + letters.join('')
}
export const confirmationsOn = (network: string) =>
  Object.values(NETWORKS)
    .flat()
    .find(([code]) => code === network)![3]
