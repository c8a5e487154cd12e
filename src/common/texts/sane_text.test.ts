/*
 * Checks both limits of `saneText()` from two sides: what has to be cut, and real scripts and
 * emojis that must come through untouched.
 */
import { expect, test } from 'vitest'
import { saneText } from './sane_text'

test.each([
  ['a letter under a heap of marks', `Z${'\u0301'.repeat(16_000)}ip`, `Z${'\u0301'.repeat(8)}ip`],
  ['one with skin tones', `Z${'🏻'.repeat(8000)}`, `Z${'🏻'.repeat(8)}`],
  ['marks joined by what nobody sees', `Z${'\u0301\u200d'.repeat(8000)}`, `Z${'\u0301\u200d'.repeat(4)}`],
  ['a single letter without an end', 'क्'.repeat(8000), 'क्'.repeat(800)],
  ['emoji without an end', '😀'.repeat(5000), '😀'.repeat(1600)],
])('%s is shortened', (_, text, shown) => expect(saneText(text)).toBe(shown))

// The last text is 160 × 10 = 1600 code points but 2400 UTF-16 units, so it is matched against the
// limit and still kept whole.
test.each([
  'ที่นี่ น้ำ ผู้',
  'ក្រុមស្ត្រីខ្មែរ',
  'हिन्दी में र्त्स्न्य',
  'Tiếng Việt'.normalize('NFD'),
  'ٱلسَّلَامُ عَلَيْكُمْ',
  'בְּרֵאשִׁ֖ית',
  'ကြွှေ့',
  '👨‍👩‍👧‍👦 🏴󠁧󠁢󠁥󠁮󠁧󠁿 1️⃣ 👍🏽',
  '👩🏻‍❤️‍💋‍👩🏼'.repeat(160),
])('"%s" stays as it is', (text) => expect(saneText(text)).toBe(text))
