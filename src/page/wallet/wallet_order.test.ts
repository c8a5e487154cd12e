/*
 * Checks `sortWallets` with wallets written as "currency:amount" and the expected order as plain
 * text.
 */
import { expect, test } from 'vitest'
import { WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { sortWallets } from './wallet_order'

const worth: Record<string, number> = { BTC: 970, EUR: 113, USDT: 120 }

// In the first case, EUR leads although BTC is worth more, 970 to 113. ABC is worth 0 but has
// money, so it comes before the empty PHP.
test.each([
  ['eur', 'THB:0 EUR:100 USDT:120 PHP:0.00 ABC:5 BTC:0.01 USD:0', 'EUR BTC USDT ABC PHP USD THB'],
  ['THB', 'JPY:0 USD:0 THB:0 PHP:0', 'THB PHP USD JPY'],
  ['', 'BTC:0.01 USDT:120', 'BTC USDT'],
])('with "%s" selected, the wallets %s come as %s', (selected, given, expected) => {
  const wallets = given.split(' ').map((entry) => {
    const [currency, wallet] = entry.split(':')
    return new WalletInfoBean({ currency, wallet })
  })
  const ordered = sortWallets(wallets, {
    selected,
    worthOf: ({ currency }) => worth[currency!] ?? 0,
    ownCurrencies: ['PHP', 'USD'],
  })
  expect(ordered.map(({ currency }) => currency).join(' ')).toBe(expected)
})
