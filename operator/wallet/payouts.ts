import { isClosed } from '../areas/cashier_desk'
import { Refusal } from '../core'
import { allCurrencies, convert, isCrypto, money, walletOf } from '../money'
import type { Player } from '../players'
import { Decimal } from 'decimal.js'
import { limitsOf } from './channels'
import { networksOf } from './networks'
import { PIX_KEY_TYPES } from './payees'
import { logoOf, waysOf } from './ways'

/** What changing money into another currency costs, in percent. */
export const EXCHANGE_RATIO = '1'

/** Sending on it costs next to nothing, so it takes what is too little for the others, and no more. */
const FOR_SMALL_AMOUNTS = 'BSC'

function coinWays(coin: string) {
  const codes = networksOf(coin).map(({ code }) => code)
  const small = { min: convert(1, 'USD', coin), max: convert(20, 'USD', coin) }
  return [
    { type: null, networks: codes.filter((code) => code !== FOR_SMALL_AMOUNTS), ...limitsOf(coin) },
    { type: null, networks: codes.filter((code) => code === FOR_SMALL_AMOUNTS), ...small },
  ].filter(({ networks }) => networks.length)
}
const fiatWays = (currency: string) =>
  waysOf(currency).map((type) => ({ type, networks: [] as string[], ...limitsOf(currency) }))

/** The ways that a withdrawal can take; one of a coin may serve several networks. */
const payouts = allCurrencies.flatMap((currency, at) =>
  (isCrypto(currency) ? coinWays(currency) : fiatWays(currency)).map((way, i) => ({
    id: 5000 + at * 20 + i,
    currency,
    ...way,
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
      // The player's own balance, to which the exchanged money is added.
      exchangeAmount: money(walletOf(player, target).wallet, target),
      fee: '0',
      feeRatio: EXCHANGE_RATIO,
      status: 1,
      tid: 10,
      type: isCrypto(target) ? 1 : 2,
    }))

/** The ways out of a currency that are open. */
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

/** When withdrawals come back that are closed for maintenance; null for those that are open. */
export function maintenance() {
  const until = Date.now() + 3_600_000
  return { fiatEndTime: isClosed('fiat') ? until : null, cryptoEndTime: isClosed('crypto') ? until : null }
}
