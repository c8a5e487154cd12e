import { expect, it } from 'vitest'
import {
  bitcoinAddressRegex,
  ethereumAddressRegex,
  tronAddressRegex,
  withdrawAccountValidator,
} from './check_address_utils'

const hex = '52908400098527886E0F7030069857D2E4169EE7'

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
  expect([...others, `${address}\n`, ` ${address}`].filter(isAddress)).toEqual([])
})

it.each([
  ['1'.repeat(25), null],
  ['1'.repeat(26), 'wallet_account_too_long'],
  ['', 'auth_required'],
  ['12 34', 'wallet_account_digits'],
  ['١٢٣', 'wallet_account_digits'],
])('judges the account "%s"', (account, fault) => {
  expect(withdrawAccountValidator(account)).toBe(fault)
})
