/*
 * Checks the texts and pictures of promotion cards, including what is used when a field is missing
 * or unreadable. The locale is set first, because both the choice of a description and the
 * translated titles depend on it.
 */
import { expect, test } from 'vitest'
import { GameContentList, GameList, LanguageData } from '@/api/lobby/operation_config'
import { setLocale } from '@/translation/message'
import { collectionOf, descriptionIn, picturesOf, rankOf } from './promotion_texts'

test('what a card says', async () => {
  await setLocale('en', '')
  const texts = [
    ['pt', 'B'],
    ['en', 'A\nC'],
  ].map(([language, context]) => new LanguageData({ language, context }))
  expect(descriptionIn(texts)).toBe('AC')
  // Only the Portuguese text is left, so the first entry stands in for the missing English one.
  expect(descriptionIn(texts.slice(0, 1))).toBe('B')
  expect(descriptionIn(undefined)).toBe('')

  expect(collectionOf(new GameContentList({ collectionType: 4 }))).toBe('Excellent New Games')
  // Words are split at spaces only, so a slug with a hyphen counts as one word.
  expect(collectionOf(new GameContentList({ tagSlug: 'live-CASINO' }))).toBe('Live-casino')

  expect(rankOf(new GameList({ rankingType: 4, rankingNumber: 3 }))).toBe('Top Betting Ranking No.3')
  // Without a ranking number the type is ignored, and the first ranking is named.
  expect(rankOf(new GameList({ rankingType: 2 }))).toBe('Most Popular Ranking No.1')
})

test.each([
  ['[{"img":"a","bigimg":"b"},{"url":"c","img":"d"}]', ['a', 'b', 'd']],
  ['[{"bigimg":"b","img":"a"}]', ['a']],
  ['[]', ['own']],
  ['{"img":"a"}', ['own']],
  ['a.png', ['own']],
  [null, ['own']],
])('the pictures of %s', (advertisingPictureUrl, pictures) => {
  // With several entries, each value whose key ends in `img` counts, in order; a single entry
  // gives just its `img`. An empty list, an object, plain text and `null` all lead to the game's
  // own picture.
  expect(picturesOf(new GameList({ advertisingPictureUrl, img: 'own' }))).toEqual(pictures)
})
