import { Decimal } from 'decimal.js'
import { isClosed } from '../areas/cashier_desk'
import { Refusal } from '../core'
import { allCurrencies, convert, isCrypto, money } from '../money'
import { networksOf } from './networks'
import { banksOf, COUNTER, logoOf, pictureOf, SUPPORT, wayName, waysOf } from './ways'

/** A way that a deposit can take. */
export interface Channel {
  id: number
  currency: string
  /** The method, or the network of a coin. */
  way: string
  name: string
  /**
   * Paid on the cashier's page; by a bank transfer of ten minutes; by a transfer that the player reports; through
   * live support; or as coins to an address.
   */
  kind: 'cashier' | 'transfer' | 'offline' | 'support' | 'coins'
  /** Only the listed amounts can be chosen. */
  isFixed?: boolean
}

const FURTHER: Record<string, Pick<Channel, 'name' | 'kind' | 'isFixed'>> = {
  GCash: { name: 'GCash QR', kind: 'cashier', isFixed: true },
  UPI: { name: 'UPI transfer', kind: 'offline' },
}

function kindOf(currency: string, way: string): Channel['kind'] {
  if (way === COUNTER) return 'offline'
  if (way === SUPPORT) return 'support'
  const isWired = currency === 'EUR' || currency === 'GBP' || (currency === 'USD' && way === 'BANK')
  return isWired ? 'transfer' : 'cashier'
}

/** Yen come by bank alone: there is nothing to choose. */
const hasOneWay = (currency: string) => currency === 'JPY'

function channelsIn(currency: string, at: number): Channel[] {
  const coins = networksOf(currency).map(({ code, name }) => ({ way: code, name, kind: 'coins' as const }))
  const ways = isCrypto(currency)
    ? []
    : [...waysOf(currency), ...(hasOneWay(currency) ? [] : [COUNTER, SUPPORT])]
  const first = ways.map((way) => ({
    way,
    name: way === 'BANK' ? 'Online banking' : wayName(way),
    kind: kindOf(currency, way),
  }))
  const further = ways.filter((way) => way in FURTHER).map((way) => ({ way, ...FURTHER[way]! }))
  return [...coins, ...first, ...further].map((one, i) => ({ id: 1000 + at * 20 + i, currency, ...one }))
}
const channels = allCurrencies.flatMap(channelsIn)

export function channelById(id: unknown): Channel {
  const channel = channels.find((one) => one.id === Number(id))
  // What the player has transferred by himself is on its way, whatever has been closed since.
  if (!channel || (channel.kind !== 'offline' && isClosed(channel.way, channel.currency)))
    throw new Refusal(500, 'This way is under maintenance. Please choose another one.')
  return channel
}
const openIn = (currency: string) =>
  channels.filter((one) => one.currency === currency && !isClosed(one.way, currency))

/** An amount of dollars as a round amount of another currency. */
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

/** What the channel adds to a deposit: the percentage of the largest listed amount that it reaches. */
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

/** Long round amounts are listed as 200K and 5M. */
const short = (amount: string) => amount.replace(/^(\d{3,}?)000$/, '$1K').replace(/^(\d+)000K$/, '$1M')

export const PAYEE = { name: 'Kelvo Services Inc.', account: '0027 4183 9920', upi: 'kelvo@okbank' }

function payeeOf({ currency, way }: Channel) {
  if (way === 'UPI') return { phoneNumber: PAYEE.upi, username: PAYEE.name, img: '/operator/payee.svg' }
  const bankName = banksOf(currency)[0]?.name ?? 'Kelvo Settlement Bank'
  return { bankCard: PAYEE.account, bankName, username: PAYEE.name }
}

function channelRow(channel: Channel, host: string, language: string) {
  const { id, currency, way, name, kind, isFixed } = channel
  const { min, max } = limitsOf(currency)
  const listed = new Map(amountsOf(currency).map((amount, i) => [amount, GIVEN[i]]))
  const pictures = [{ url: `/operator/tutorials/${way}.svg`, name, type: 'deposit', fileType: 'img' }]
  const isPage = kind === 'cashier' && way !== 'BANK'
  return {
    id,
    alias: name,
    currency,
    img: pictureOf(way),
    isOnline: kind !== 'offline',
    courseType: isPage ? 1 : 2,
    course: isPage
      ? `http://${host}/operator/site/tutorials/${way}?lang=${language}`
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

export function fiatWays(currency: string, host = 'localhost', language = 'en') {
  const { min, max } = limitsOf(currency)
  const open = isCrypto(currency) ? [] : openIn(currency)
  return [...new Set(open.map(({ way }) => way))].map((way, sort) => {
    const own = open.filter((one) => one.way === way)
    return {
      hotFlag: sort === 0 ? 1 : 0,
      img: logoOf(way),
      name: wayName(way),
      fullName: wayName(way),
      list: own.map((one) => channelRow(one, host, language)),
      network: way,
      rechargeMin: min,
      rechargeMax: max,
      rechargeMaxGive: own.some(givesMore) ? GIVEN.at(-1) : '0',
      sort,
      type: way === SUPPORT ? '2' : '1',
      rechargeParentHide: hasOneWay(currency) ? 1 : 0,
      rechargeSubHide: hasOneWay(currency) ? 1 : 0,
    }
  })
}

export function cryptoWays(currency: string) {
  const { min, max } = limitsOf(currency)
  return openIn(currency).map(({ id, way, name }, sort) => ({
    network: way,
    name,
    fullName: networksOf(currency).find(({ code }) => code === way)!.fullName,
    img: pictureOf(way),
    list: [{ id, currency, isOnline: true, alias: name, status: 1 }],
    rechargeMin: min,
    rechargeMax: max,
    sort,
    type: '1',
  }))
}
