/*
 * Checks that both code series of a gift record give the same direction, partner and rain number,
 * and that unreadable names yield an empty text.
 */
import { expect, test } from 'vitest'
import { WalletTipsEntityRecords } from '@/api/wallet/wallet_records_entity'
import { isGiven, partnerOf, rainNumberOf } from './gift_records'

const names = JSON.stringify({ sendPlayerUsername: 'Ana', receivePlayerUsername: 'Ben' })

test.each([
  ['tip given', [20070, 10035], names, true, 'Ben', 'own'],
  ['tip received', [20072, 10036], names, false, 'Ana', undefined],
  ['rain given', [20074, 10037], null, true, 5, 'own'],
  ['rain received', [20076, 10038], 'rain', false, 5, 'rain'],
])('%s, in both series of codes', (_, codes, expand, given, partner, rain) => {
  for (const op of codes) {
    // `orderNo` is the same in each record, so the rain number 'rain' can only come from `expand`.
    const record = new WalletTipsEntityRecords({ op, expand, orderNo: 'own', rainCount: 5 })
    expect([isGiven(record), partnerOf(record)]).toEqual([given, partner])
    if (rain) expect(rainNumberOf(record)).toBe(rain)
  }
})

test('a tip whose names cannot be read has none', () => {
  // The text 'null' does parse, but reading a name from the result throws.
  for (const expand of [null, '', 'C1', 'null', '{"sendPlayerUsername":7}'])
    expect(partnerOf(new WalletTipsEntityRecords({ op: 20072, expand }))).toBe('')
})
