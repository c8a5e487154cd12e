/*
 * Checks how JSON text becomes typed objects and text again. `readJson` parses the text,
 * `fromJson` checks each declared field and builds the instance, and `writeJson` turns it back
 * into text. The last test covers the number formats alone.
 */
import { expect, test } from 'vitest'
import { readJson, real, writeJson } from './json'
import { id, integer, list, number, of, or, record, text, textForm, truth } from './record'

class Coin extends record({ code: text, rate: number }) {}
class Wallet extends record({
  id,
  name: or(text, ''),
  kind: or(integer, 0),
  coins: list(of(Coin)),
  open: truth,
  level: textForm,
}) {
  /**
   * Not a declared field, so it is missing from the written JSON.
   */
  selected = false
  get title() {
    return `${this.name} ${this.kind}`
  }
}

test('a record reads only values of its types, and writes what it has read', () => {
  // The id is 2^53 + 1, which an ordinary number can't hold exactly, so it must be read as a
  // bigint.
  const json =
    '{"id":9007199254740993,"name":"Main","kind":2,"coins":[{"code":"BTC","rate":0.1}],"open":true,"level":"1"}'
  const wallet = Wallet.fromJson(readJson(json))
  expect([wallet.id, wallet.title, wallet.coins![0]!.rate, wallet.selected]).toEqual([
    9007199254740993n,
    'Main 2',
    0.1,
    false,
  ])
  expect(writeJson(wallet)).toBe(json)
  // Absent fields become `null`, or the default given to `or`. The number 2.5 turns into text for
  // `level`, and an unknown key does no harm.
  expect(Wallet.fromJson({ level: 2.5, extra: 1 })).toMatchObject({
    id: null,
    name: '',
    kind: 0,
    coins: null,
    level: '2.5',
  })
  for (const wrong of [
    { id: '1' },
    { kind: 1.5 },
    { name: 5 },
    { coins: {} },
    { coins: [null] },
    { coins: [5] },
    { open: 1 },
  ])
    expect(() => Wallet.fromJson(wrong), JSON.stringify(wrong)).toThrow(TypeError)
  expect(() => Wallet.fromJson([])).toThrow('Wallet is no object')
})

test('an update takes all fields that are present, or none', () => {
  const wallet = new Wallet({ name: 'Main', kind: 2 })
  // `null` doesn't overwrite: `kind` stays 2.
  wallet.updateFromJson({ name: 'Safe', kind: null })
  expect([wallet.name, wallet.kind]).toEqual(['Safe', 2])
  // `name` is valid here, but `kind` fails, so neither may change.
  expect(() => wallet.updateFromJson({ name: 'Other', kind: 'x' })).toThrow(TypeError)
  expect(wallet.name).toBe('Safe')
})

test('numbers are sent as the server requires', () => {
  expect(writeJson({ x: real(300), y: real(0.5), n: 300, id: 9007199254740993n, none: undefined })).toBe(
    '{"x":300.0,"y":0.5,"n":300,"id":9007199254740993}',
  )
  // Only a whole number written in digits too large to be exact becomes a bigint; 1e21 and the
  // fraction stay numbers, and quoted digits stay text.
  expect(readJson('[1e21, 12345678901234567, 0.1234567890123456, "12345678901234567"]')).toEqual([
    1e21,
    12345678901234567n,
    0.1234567890123456,
    '12345678901234567',
  ])
})
