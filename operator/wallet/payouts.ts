import { isClosed } from '../areas/cashier_settings'
import { Refusal } from '../core'
import { allCurrencies, convert, isCrypto, money, walletOf } from '../money'
import type { Player } from '../players'
import { Decimal } from 'decimal.js'
import { limitsOf } from './channels'
import { networksOf } from './networks'
import { PIX_KEY_TYPES } from './payees'
import { logoOf, methodsOf } from './methods'

/** What changing money into another currency costs, in percent. */
export const EXCHANGE_RATIO = '1'

/** The network for small withdrawals, since its fees are low. It takes 1 to 20 dollars. */
const FOR_SMALL_AMOUNTS = 'BSC'

function coinMethods(coin: string) {
  const codes = networksOf(coin).map(({ code }) => code)
  const small = { min: convert(1, 'USD', coin), max: convert(20, 'USD', coin) }
  return [
    { type: null, networks: codes.filter((code) => code !== FOR_SMALL_AMOUNTS), ...limitsOf(coin) },
    { type: null, networks: codes.filter((code) => code === FOR_SMALL_AMOUNTS), ...small },
  ].filter(({ networks }) => networks.length)
}
const fiatMethods = (currency: string) =>
  methodsOf(currency).map((type) => ({ type, networks: [] as string[], ...limitsOf(currency) }))

/** All methods for withdrawals. One method of a coin can serve several networks. */
const payouts = allCurrencies.flatMap((currency, at) =>
  (isCrypto(currency) ? coinMethods(currency) : fiatMethods(currency)).map((method, i) => ({
    id: 5000 + at * 20 + i,
    currency,
    ...method,
  })),
)

export function payoutById(id: unknown) {
  const payout = payouts.find((one) => one.id === Number(id))
  if (!payout) throw new Refusal(500, 'This method does not exist')
  return payout
}

const targetsOf = (player: Player, currency: string) =>
  ['USDT', 'PHP', 'USD']
    .filter((target) => target !== currency)
    .map((target) => ({
      currency,
      exchangeCurrency: target,
      // The player's balance in the target currency, before the exchange.
      exchangeAmount: money(walletOf(player, target).wallet, target),
      fee: '0',
      feeRatio: EXCHANGE_RATIO,
      status: 1,
      tid: 10,
      type: isCrypto(target) ? 1 : 2,
    }))

/** The methods for withdrawals from a currency, without those under maintenance. */
export function payoutsOf(player: Player, currency: string) {
  if (isClosed(currency)) return []
  const cashExchangeLIst = targetsOf(player, currency)
  const openNetworks = networksOf(currency).filter(({ code }) => !isClosed(code))
  return payouts
    .filter((one) => one.currency === currency)
    .map((one) => ({ ...one, networks: openNetworks.filter(({ code }) => one.networks.includes(code)) }))
    .filter(({ type, networks }) => (type ? !isClosed(type) : networks.length))
    .map(({ id, type, min, max, networks }) => ({
      id,
      currency,
      singleLimitMoneyMin: min,
      singleLimitMoneyMax: max,
      dayLimitMoney: new Decimal(max).times(5).toFixed(),
      fee: '0',
      feeRatio: '2',
      status: 1,
      tid: 10,
      cashExchangeLIst,
      ...(type
        ? { type, img: logoOf(type), channelTypes: type === 'PIX' ? PIX_KEY_TYPES : undefined }
        : {
            networks: networks.map(({ code }) => code).join(),
            networksList: networks.map(({ name, fullName }) => ({
              name,
              fullName,
            })),
          }),
    }))
}

/** When the maintenance of withdrawals ends; `null` where there is none. */
export function maintenance() {
  const until = Date.now() + 3_600_000
  return { fiatEndTime: isClosed('fiat') ? until : null, cryptoEndTime: isClosed('crypto') ? until : null }
}
