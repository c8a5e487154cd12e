/*
 * Checks the readers of loosely typed values, the input patterns and the masks with lists of
 * inputs and results. The number readers must return 0 for unusable values, and must log
 * unreadable texts but stay quiet about null and other types.
 */
import { expect, it, vi } from 'vitest'
import { logger } from '@/kernel/logger'
import { integer, list, any, map, number, record, text } from '@/kernel/record'
import { InputValidator } from './input_validator'
import { KxSafeParser } from './kx_safe_parser'
import { maskEmail, maskMobile, maskUserName } from './masks'

it('reads numbers of every kind and tells of texts that are none', () => {
  const log = vi.spyOn(logger, 'logd').mockImplementation(() => {})
  // The methods are passed on without their class, which works because they don't use "this".
  expect([5, -2.9, 12n, '42', null, true, {}, undefined].map(KxSafeParser.parseInt)).toEqual([
    5, -2, 12, 42, 0, 0, 0, 0,
  ])
  expect([7, '2.5', '1e3', ' 5 ', null, true].map(KxSafeParser.parseDouble)).toEqual([7, 2.5, 1000, 5, 0, 0])
  expect(log).not.toHaveBeenCalled()

  // A text must consist of digits to be read as an integer, so even 12.0 is refused.
  expect(['12.0', 'abc', ''].map(KxSafeParser.parseInt)).toEqual([0, 0, 0])
  expect(['abc', '0x10', ''].map(KxSafeParser.parseDouble)).toEqual([0, 0, 0])
  expect(log).toHaveBeenCalledTimes(6)
})

it('keeps the default of a field with a wrong type', () => {
  const { safe } = KxSafeParser
  class Prize extends record({
    count: safe(integer, 1),
    ratio: safe(number, 0.5),
    title: safe(text, ''),
    rules: safe(map, {}),
    tags: safe(list(any), []),
  }) {}
  expect({ ...Prize.fromJson({ count: 5, ratio: 5, title: 'a', rules: { b: 1 }, tags: ['c', 2] }) }).toEqual({
    count: 5,
    ratio: 5,
    title: 'a',
    rules: { b: 1 },
    tags: ['c', 2],
  })
  // Each value has the wrong type, even 5.5 for an integer, so the record equals one made from
  // defaults alone.
  expect({ ...Prize.fromJson({ count: 5.5, ratio: '5', title: 5, rules: [], tags: {} }) }).toEqual({
    ...new Prize(),
  })
})

it('checks inputs', () => {
  const { phoneRegex, loginPhoneRegex, pureNumberRegex, chineseRegExp, emojiRegex, specialCharRegex } =
    InputValidator
  // Each entry holds a pattern, inputs it must match and inputs it must not. A login number is a
  // plus with 7 to 15 digits, so 6 and 16 fail.
  const cases: [RegExp, string[], string[]][] = [
    [phoneRegex, ['0917', '+63+1'], ['091-7', '', '09 17']],
    [
      loginPhoneRegex,
      ['+639171234567', '+1234567'],
      ['639171234567', '+63 9171234567', '+123456', '+1234567890123456'],
    ],
    [pureNumberRegex, ['007'], ['', '1.5', '٣']],
    [chineseRegExp, ['Ana王'], ['Ana']],
    [emojiRegex, ['Ana😀', '🦄', '☀', '✂'], ['Ana', '王', '€']],
    [specialCharRegex, ['a_b', 'é'], ['aB9']],
  ]
  for (const [pattern, good, bad] of cases) {
    expect(good.filter((input) => !pattern.test(input))).toEqual([])
    expect(bad.filter((input) => pattern.test(input))).toEqual([])
  }
})

it('hides the middle of addresses, numbers and names', () => {
  // Texts are masked from 6 characters on, and one without an @ stays as it is.
  expect(['johnsmith@mail.com', 'jo@mail.com', 'a@b.cd', 'a@b.c', 'johnsmith'].map(maskEmail)).toEqual([
    'john***@mail.com',
    'jo***@mail.com',
    'a***@b.cd',
    'a@b.c',
    'johnsmith',
  ])
  expect(['09171234567', '123456', '12345'].map(maskMobile)).toEqual(['09***567', '12***456', '12345'])
  // With 6 letters the middle is 3, and 2 letters go on each side of it, which leaves the first
  // and the last.
  expect(['', 'A', 'Ana', 'Anna', 'Maria', 'Marisa', 'Catherine'].map(maskUserName)).toEqual([
    '',
    'A**',
    'A**',
    'A**a',
    'M**ia',
    'M**a',
    'Ca**ine',
  ])
})
