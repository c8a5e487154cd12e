import { Decimal } from 'decimal.js'
import { isClosed } from '../areas/cashier_settings'
import { Refusal } from '../core'
import { allCurrencies, convert, isCrypto, money } from '../money'
import { networksOf } from './networks'
import { banksOf, COUNTER, logoOf, pictureOf, SUPPORT, methodName, methodsOf } from './methods'

/** A payment method for deposits, in one of its forms. */
export interface Channel {
  id: number
  currency: string
  /** The code of the payment method, or the network of a coin. */
  method: string
  name: string
  /**
   * How players pay: on the cashier's page; by a bank transfer within ten minutes; by a transfer that they report
   * afterwards; through live support; or by sending coins to an address.
   */
  kind: 'cashier' | 'transfer' | 'offline' | 'support' | 'coins'
  /** Only the listed amounts can be chosen. */
  isFixed?: boolean
}

const FURTHER: Record<string, Pick<Channel, 'name' | 'kind' | 'isFixed'>> = {
  GCash: { name: 'GCash QR', kind: 'cashier', isFixed: true },
  UPI: { name: 'UPI transfer', kind: 'offline' },
}

function kindOf(currency: string, method: string): Channel['kind'] {
  if (method === COUNTER) return 'offline'
  if (method === SUPPORT) return 'support'
  const isWired = currency === 'EUR' || currency === 'GBP' || (currency === 'USD' && method === 'BANK')
  return isWired ? 'transfer' : 'cashier'
}

/** Yen can only come by bank, so the app shows no choice of methods. */
const hasOneMethod = (currency: string) => currency === 'JPY'

function channelsIn(currency: string, at: number): Channel[] {
  const coins = networksOf(currency).map(({ code, name }) => ({ method: code, name, kind: 'coins' as const }))
  const methods = isCrypto(currency)
    ? []
    : [...methodsOf(currency), ...(hasOneMethod(currency) ? [] : [COUNTER, SUPPORT])]
  const first = methods.map((method) => ({
    method,
    name: method === 'BANK' ? 'Online banking' : methodName(method),
    kind: kindOf(currency, method),
  }))
  const further = methods
    .filter((method) => method in FURTHER)
    .map((method) => ({ method, ...FURTHER[method]! }))
  return [...coins, ...first, ...further].map((one, i) => ({ id: 1000 + at * 20 + i, currency, ...one }))
}
const channels = allCurrencies.flatMap(channelsIn)

export function channelById(id: unknown): Channel {
  const channel = channels.find((one) => one.id === Number(id))
  // A transfer can be reported even if its channel has closed since: the money has already been sent.
  if (!channel || (channel.kind !== 'offline' && isClosed(channel.method, channel.currency)))
    throw new Refusal(500, 'This way is under maintenance. Please choose another one.')
  return channel
}
const openIn = (currency: string) =>
  channels.filter((one) => one.currency === currency && !isClosed(one.method, currency))

/** Converts dollars into a round amount of another currency. */
export function round(dollars: number, currency: string) {
  const amount = new Decimal(convert(dollars, 'USD', currency))
  const unit = new Decimal(10).pow(amount.e)
  const lead = [1, 1.5, 2, 3, 5, 7.5, 10].findLast((step) => unit.times(step).lte(amount.times(1.15)))
  return money(unit.times(lead ?? 1), currency)
}
/** The app reads limits and listed amounts of fiat money as whole numbers. */
export const whole = (dollars: number, currency: string) =>
  Decimal.max(1, new Decimal(round(dollars, currency)).round()).toFixed()

export const limitsOf = (currency: string) =>
  isCrypto(currency)
    ? { min: convert(5, 'USD', currency), max: convert(50_000, 'USD', currency) }
    : { min: whole(2, currency), max: whole(2_000, currency) }

const AMOUNTS = [5, 10, 20, 50, 100, 200, 500, 1000]
const GIVEN = ['0', '0', '2', '3', '5', '5', '8', '10']
const amountsOf = (currency: string) => AMOUNTS.map((dollars) => whole(dollars, currency))

const givesMore = ({ kind }: Channel) => kind === 'cashier' || kind === 'transfer'

/** The extra on a deposit. Its percentage is that of the largest listed amount that the deposit reaches. */
export function extraOf(channel: Channel, amount: string) {
  const at = amountsOf(channel.currency).findLastIndex((listed) => new Decimal(listed).lte(amount))
  const ratio = givesMore(channel) && at >= 0 ? GIVEN[at]! : '0'
  return money(new Decimal(amount).times(ratio).div(100), channel.currency)
}

/** Refuses an amount that the channel doesn't take. */
export function checkAmount({ currency, isFixed }: Channel, amount: string) {
  const { min, max } = limitsOf(currency)
  if (new Decimal(amount).lt(min) || new Decimal(amount).gt(max))
    throw new Refusal(500, `The amount must be between ${min} and ${max} ${currency}`)
  if (isFixed && !amountsOf(currency).some((listed) => new Decimal(listed).eq(amount)))
    throw new Refusal(500, 'Please choose one of the listed amounts')
}

/** Shortens long round amounts as the API does: 200K, 5M. */
const short = (amount: string) => amount.replace(/^(\d{3,}?)000$/, '$1K').replace(/^(\d+)000K$/, '$1M')

export const PAYEE = { name: 'Kelvo Services Inc.', account: '0027 4183 9920', upi: 'kelvo@okbank' }

function payeeOf({ currency, method }: Channel) {
  if (method === 'UPI') return { phoneNumber: PAYEE.upi, username: PAYEE.name, img: '/operator/payee.svg' }
  const bankName = banksOf(currency)[0]?.name ?? 'Kelvo Settlement Bank'
  return { bankCard: PAYEE.account, bankName, username: PAYEE.name }
}

function channelRow(channel: Channel, host: string, language: string) {
  const { id, currency, method, name, kind, isFixed } = channel
  const { min, max } = limitsOf(currency)
  const listed = new Map(amountsOf(currency).map((amount, i) => [amount, GIVEN[i]]))
  const pictures = [{ url: `/operator/tutorials/${method}.svg`, name, type: 'deposit', fileType: 'img' }]
  const isPage = kind === 'cashier' && method !== 'BANK'
  return {
    id,
    alias: name,
    currency,
    img: pictureOf(method),
    isOnline: kind !== 'offline',
    courseType: isPage ? 1 : 2,
    course: isPage
      ? `http://${host}/operator/site/tutorials/${method}?lang=${language}`
      : JSON.stringify(pictures),
    moneyType: isFixed ? 1 : 0,
    rechargeList: [...listed.keys()].map(short).join(),
    rechargeGiveList: givesMore(channel) ? [...listed.values()].join() : undefined,
    rechargeMin: min,
    rechargeMax: max,
    sort: 1,
    status: 1,
    tid: 10,
    bankAccountList: kind === 'offline' ? [payeeOf(channel)] : undefined,
  }
}

export function fiatMethods(currency: string, host = 'localhost', language = 'en') {
  const { min, max } = limitsOf(currency)
  const open = isCrypto(currency) ? [] : openIn(currency)
  return [...new Set(open.map(({ method }) => method))].map((method, sort) => {
    const own = open.filter((one) => one.method === method)
    return {
      hotFlag: sort === 0 ? 1 : 0,
      img: logoOf(method),
      name: methodName(method),
      fullName: methodName(method),
      list: own.map((one) => channelRow(one, host, language)),
      network: method,
      rechargeMin: min,
      rechargeMax: max,
      rechargeMaxGive: own.some(givesMore) ? GIVEN.at(-1) : '0',
      sort,
      type: method === SUPPORT ? '2' : '1',
      rechargeParentHide: hasOneMethod(currency) ? 1 : 0,
      rechargeSubHide: hasOneMethod(currency) ? 1 : 0,
    }
  })
}

export function cryptoMethods(currency: string) {
  const { min, max } = limitsOf(currency)
  return openIn(currency).map(({ id, method, name }, sort) => ({
    network: method,
    name,
    fullName: networksOf(currency).find(({ code }) => code === method)!.fullName,
    img: pictureOf(method),
    list: [{ id, currency, isOnline: true, alias: name, status: 1 }],
    rechargeMin: min,
    rechargeMax: max,
    sort,
    type: '1',
  }))
}
