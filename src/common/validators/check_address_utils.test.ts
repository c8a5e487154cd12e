/*
 * Checks which addresses, payment links and bank accounts are accepted. What matters most is the
 * links that must not be shortened, since a wrong recipient loses the money.
 */
import { expect, it } from 'vitest'
import {
  addressInCode,
  bitcoinAddressRegex,
  ethereumAddressRegex,
  tronAddressRegex,
  withdrawAccountValidator,
} from './check_address_utils'

const hex = '52908400098527886E0F7030069857D2E4169EE7'

// Each refused text misses by one detail: the case of the prefix, one character too many or too
// few, or a character outside the alphabet.
it.each([
  [ethereumAddressRegex, `0x${hex}`, [`0X${hex}`, `0x${hex}0`, `0x${hex.slice(1)}`, `0x${hex.slice(1)}g`]],
  [
    tronAddressRegex,
    `T${'0OIl'.repeat(8)}Z`,
    [`t${'a'.repeat(33)}`, `T${'a'.repeat(32)}`, `T${'a'.repeat(34)}`],
  ],
  [bitcoinAddressRegex, 'bc1q9x0ab', ['bc1q9x0a', 'BC1q9x0ab']],
  [
    bitcoinAddressRegex,
    `1${'B'.repeat(34)}`,
    [`1${'B'.repeat(24)}`, `3${'B'.repeat(35)}`, `3${'B'.repeat(30)}0`],
  ],
])('%o takes %s and refuses what is nearly one', (isAddress, address, others) => {
  expect(isAddress(address)).toBe(true)
  // A line break or a space around an address must fail too, so the patterns have to cover the
  // whole text.
  expect([...others, `${address}\n`, ` ${address}`].filter(isAddress)).toEqual([])
})

const btc = 'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'
const tron = `T${'a'.repeat(33)}`

// In the last link, the address after "ethereum:" is the token's contract; the `address` parameter
// names the recipient.
it.each([
  [btc, btc],
  [`bitcoin:${btc}?amount=0.1&label=Mara`, btc],
  [`BITCOIN:${btc.toUpperCase()}?AMOUNT=0.1`, btc],
  [`tron:${tron}`, tron],
  [`ethereum:0x${hex}@1`, `0x${hex}`],
  [`ethereum:0x${'c'.repeat(40)}@1/transfer?uint256=1e6&address=0x${hex}`, `0x${hex}`],
])('%s pays to %s', (code, address) => {
  expect(addressInCode(code)).toBe(address)
})

// An unknown scheme such as "ripple:" is read as part of the address, so no check matches and the
// code comes back whole.
it.each([
  // This address is that of a contract, not of a person.
  `ethereum:0x${hex}@1/transfer?uint256=1e6`,
  // Without the tag (`dt`), the money would reach another customer of the same exchange.
  'ripple:rHb9CJAWyB4rj91VRWn96DkukG4bwdtyTh?dt=17',
  // Addresses of this coin can look like those of Bitcoin.
  'litecoin:3J98t1WpEZ73CNmQviecrnyiWrnqRhWNLy?amount=2',
])('%s is left as it is', (code) => {
  expect(addressInCode(code)).toBe(code)
})

// 25 digits are the most allowed, and digits of other scripts are refused.
it.each([
  ['1'.repeat(25), null],
  ['1'.repeat(26), 'wallet_account_too_long'],
  ['', 'auth_required'],
  ['12 34', 'wallet_account_digits'],
  ['١٢٣', 'wallet_account_digits'],
])('judges the account "%s"', (account, fault) => {
  expect(withdrawAccountValidator(account)).toBe(fault)
})
