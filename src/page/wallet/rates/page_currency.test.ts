/*
 * Checks the order in which `pageCurrency()` chooses: a selected currency of the page's kind, then
 * the most valuable balance of that kind, then a default.
 */
import { expect, test } from 'vitest'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { CurrencyKind, pageCurrency } from './page_currency'

const { crypto, fiat } = CurrencyKind
const wallet = (currency: string, type: number, amount: string) =>
  new WalletInfoBean({ currency, type, wallet: amount })
const rates: Record<string, number> = { USD: 1, PHP: 0.02, BTC: 60000, ETH: 3000 }
const worthOf = ({ currency, wallet: amount }: WalletInfoBean) => Number(amount) * rates[currency!]!

/**
 * A zero balance never counts as the best, so these wallets lead to the defaults: the site's
 * currency for fiat, the first wallet for crypto.
 */
const empty = [wallet('ETH', 1, '0'), wallet('BTC', 1, '0'), wallet('PHP', 2, '0'), wallet('USD', 2, '0')]
/**
 * 50 PHP at 0.02 and 1 USD at 1 are both worth 1, so their order decides. BTC stands second, so
 * merely picking the first coin would fail.
 */
const rich = [wallet('ETH', 1, '1'), wallet('BTC', 1, '1'), wallet('PHP', 2, '50'), wallet('USD', 2, '1')]

test.each([
  ['the one that the player works in', rich, fiat, { currency: 'usd', kind: fiat }, 'USD'],
  ['what is worth most', rich, crypto, { currency: 'usd', kind: fiat }, 'BTC'],
  ['the earlier of two that are worth the same', rich, fiat, { currency: 'btc', kind: crypto }, 'PHP'],
  ['the site’s own', empty, fiat, { currency: 'btc', kind: crypto }, 'BRL'],
  ['the first coin', empty, crypto, { currency: '', kind: crypto }, 'ETH'],
  [
    'capital letters, however the server writes them',
    [wallet('eth', 1, '0')],
    crypto,
    { currency: '', kind: crypto },
    'ETH',
  ],
  ['nothing yet', [], crypto, { currency: 'usd', kind: fiat }, ''],
])('a page opens with %s', (_, wallets, kind, selected, currency) => {
  expect(pageCurrency(wallets, { kind, selected, worthOf, siteCurrencies: ['brl', 'USD'] })).toBe(currency)
})
