import { Decimal } from 'decimal.js'
import { Refusal } from './core'
import type { Player, Wallet } from './players'

type Amount = Decimal.Value

/** What one unit of each currency is worth in US dollars. */
const FIAT: Record<string, string> = {
  PHP: '0.0172',
  USD: '1',
  INR: '0.01175',
  BRL: '0.1805',
  IDR: '0.0000612',
  VND: '0.0000391',
  THB: '0.0304',
  MXN: '0.0531',
  COP: '0.000246',
  PEN: '0.2712',
  JPY: '0.00672',
  EUR: '1.1345',
  GBP: '1.3382',
}
const ELSEWHERE: Record<string, string> = Object.fromEntries(
  `KHR 0.000249 SAR 0.2666 AED 0.2723 EGP 0.0201 SGD 0.7784 MYR 0.2358 HKD 0.1281 TWD 0.0335 KRW 0.000721
  BDT 0.00822 PKR 0.00355 NPR 0.00734 LKR 0.00334 NGN 0.000651 KES 0.00773 ZAR 0.0562 ARS 0.000843
  CLP 0.00107 CAD 0.7312 NZD 0.5986 ISK 0.00798 TRY 0.0251 KZT 0.00193`
    .split(/\s+(?=[A-Z])/)
    .map((row) => row.split(' ')),
)
const CRYPTO: Record<string, string> = { USDT: '1', BTC: '97240', ETH: '3385', TRX: '0.2514' }
const RATES = { ...FIAT, ...CRYPTO, ...ELSEWHERE }

const names = new Intl.DisplayNames('en', { type: 'currency' })

export const isCrypto = (currency: string) => currency.toUpperCase() in CRYPTO
/** The currencies whose wallets every player sees. */
export const currencies = [...Object.keys(FIAT), ...Object.keys(CRYPTO), 'HKD', 'ARS', 'PKR', 'BDT', 'NPR']
/** All currencies with a known rate. */
export const allCurrencies = Object.keys(RATES)

export const ratios = () =>
  Object.entries(RATES).map(([currency, value]) => ({
    currency,
    currencyRealname: isCrypto(currency) ? currency : names.of(currency),
    value,
  }))

/** An amount in the API's form: a decimal text, rounded down to 2 places, or to 8 for coins. */
export const money = (amount: Amount, currency: string) =>
  new Decimal(amount).toDecimalPlaces(isCrypto(currency) ? 8 : 2, Decimal.ROUND_DOWN).toFixed()

export function rateOf(currency: string) {
  const rate = RATES[currency.toUpperCase()]
  if (!rate) throw new Refusal(500, 'This currency is not supported')
  return rate
}

export function convert(amount: Amount, from: string, to: string) {
  return money(new Decimal(amount).times(rateOf(from)).div(rateOf(to)), to)
}

export const sum = (amounts: Amount[]) => Decimal.sum(0, ...amounts)

/** The player's wallet in a currency. Creates an empty one if there is none. */
export function walletOf(player: Player, code: string): Wallet {
  const currency = code.toUpperCase()
  rateOf(currency)
  let wallet = player.wallets.find((one) => one.currency === currency)
  if (!wallet) {
    wallet = { currency, type: isCrypto(currency) ? 1 : 2, wallet: '0', lockWallet: '0', safeWallet: '0' }
    player.wallets.push(wallet)
  }
  return wallet
}

/** Checks an amount that a player has sent. Refuses anything but a positive number. */
export function amountFrom(sent: unknown) {
  const text = String(sent ?? '')
  if (!/^\d{1,15}(\.\d{1,8})?$/.test(text) || !Number(text))
    throw new Refusal(500, 'Please enter a valid amount')
  return text
}

/** Moves money into a wallet, or out of it when the amount is negative. */
export function book(player: Player, currency: string, amount: Amount) {
  const wallet = walletOf(player, currency)
  const left = new Decimal(wallet.wallet).plus(amount)
  if (left.isNegative() && !left.isZero()) throw new Refusal(500, 'Insufficient balance')
  wallet.wallet = left.toFixed()
}
