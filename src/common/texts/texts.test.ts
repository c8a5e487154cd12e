/*
 * Checks the pure functions behind styled texts, capitalized words and times, without drawing
 * anything. The two styling functions are compared through `show()`, which writes their pieces as
 * one line, so each expected value shows where a text was split and which style won. The time
 * tests run on a frozen clock, because their functions compare with the present.
 */
import type { CSSProperties } from 'vue'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { literal, stylePatterns } from './pattern_styles'
import { labCapitalizeWords } from './string_utils'
import { styleSubstrings } from './sub_styles'
import { formatDuration, isExpired, isInLastHour, isShowBtn, TimeFormatUtils } from '../dates/time_utils'

/**
 * `show()` recognizes a style by identity, so a piece has to carry this very object; an equal copy
 * would be written as plain.
 */
const RED = { color: 'red' }
const BOLD = { fontWeight: 700 }

/** Writes the pieces of a styled text as "plain|red:styled|bold:styled". */
const show = (pieces: { text: string; style?: object }[]) =>
  pieces
    .map(({ text, style }) => `${style === RED ? 'red:' : style === BOLD ? 'bold:' : ''}${text}`)
    .join('|')

// A search continues behind the last hit of the substring before it. In "a b a", the hits for "a"
// end at 5, so the "b" at 2 is never reached.
test.each<[string, string, [string, CSSProperties][], string]>([
  ['no styles', 'one two', [], 'one two'],
  ['every occurrence', 'a-b-a', [['a', RED]], 'red:a|-b-|red:a'],
  [
    'only after the last one found',
    'a b a',
    [
      ['a', RED],
      ['b', BOLD],
    ],
    'red:a| b |red:a',
  ],
  [
    'in the order of the text',
    'x a b y',
    [
      ['a', RED],
      ['b', BOLD],
    ],
    'x |red:a| |bold:b| y',
  ],
  [
    'an empty or a missing substring',
    'one two',
    [
      ['', RED],
      ['three', BOLD],
    ],
    'one two',
  ],
])('substrings are styled: %s', (_, text, subStyles, expected) => {
  expect(show(styleSubstrings(text, subStyles))).toBe(expected)
})

// "$" and "." have a meaning in a pattern, hence `literal()` for amounts. Where two targets
// overlap, the one that starts first in the text wins, even if it is listed second. A word styled
// within a phrase takes its part out of the phrase.
test.each<[string, string, [string | string[], CSSProperties][], string]>([
  ['no patterns', 'ID:12', [], 'ID:12'],
  ['whole words only', '12 and 123', [['12', RED]], 'red:12| and 123'],
  ['inside Chinese and Arabic words', '恭喜你 مرحبا', [['喜|حب', RED]], '恭|red:喜|你 مر|red:حب|ا'],
  ['an amount as a literal', 'Win $1.5 of $105', [[literal('$1.5'), RED]], 'Win |red:$1.5| of $105'],
  [
    'the earlier of two that overlap',
    'a b c',
    [
      ['b c', BOLD],
      ['a b', RED],
    ],
    'red:a b| c',
  ],
  [
    'a word within a phrase',
    'get free spins',
    [
      ['free spins', RED],
      ['spins', BOLD],
    ],
    'get |red:free |bold:spins',
  ],
  ['a list of targets', 'a b c', [[['a', 'c'], RED]], 'red:a| b |red:c'],
])('patterns are styled: %s', (_, text, patterns, expected) => {
  const pieces = stylePatterns(
    text,
    patterns.map(([target, style]) => ({ target, style })),
  )
  expect(show(pieces)).toBe(expected)
})

test('words begin with a capital, and the rest of them stays', () => {
  // The space in front and the hyphen at the end each split off an empty word, which `join()`
  // turns back into a single space.
  expect(labCapitalizeWords(' live-casino  eSports games-')).toBe(' Live Casino ESports Games ')
})

describe('times', () => {
  // Months count from 0, so this is noon on 5 March.
  const now = Date.UTC(2025, 2, 5, 12)
  const HOUR = 3_600_000
  beforeEach(() => vi.useFakeTimers({ now }))
  afterEach(() => vi.useRealTimers())

  test('a countdown gives its parts', () => {
    // 26 h, 3 min, 4 s and 999 ms: a day and two hours, with the rest of a second dropped rather
    // than rounded up.
    const left = ((26 * 60 + 3) * 60 + 4) * 1000 + 999
    const parts = (milliseconds: number) =>
      (['days', 'hours', 'minute', 'seconds'] as const)
        .map((type) => formatDuration(milliseconds, type))
        .join(' ')
    expect(parts(left)).toBe('01 02 03 04')
    expect(parts(120 * 24 * HOUR)).toBe('120 00 00 00')
    expect(parts(-1000)).toBe('00 00 00 00')
  })

  test('an offer shows until its time, and knows its last hour', () => {
    expect([now - 1, now, now + 1].map(isShowBtn)).toEqual([false, false, true])
    // Both ends are excluded: neither the moment itself nor a full hour ahead counts.
    expect([now, now + 1, now + HOUR - 1, now + HOUR].map(isInLastHour)).toEqual([false, true, true, false])
    expect(isExpired(now - 1, now - 1)).toBe(true)
    expect(isExpired(now - 1, now)).toBe(false)
  })

  test('record rows show local times', () => {
    expect(TimeFormatUtils.changeTimeStringMinute('2025-03-05 07:08:09')).toBe('03/05/2025 07:08')
    expect(TimeFormatUtils.changeTimeStringMinute('soon')).toBe('')
    // Built from local parts, so the expected text is the same in whatever time zone the test
    // runs.
    expect(TimeFormatUtils.changeTimeString(new Date(2025, 2, 5, 7, 8, 9).getTime())).toBe(
      '03/05/2025 07:08:09',
    )
  })
})
