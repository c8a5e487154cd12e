/*
 * Checks which addresses count as the operator's website, and what a web view loads for a given
 * `url`. `isOnSite` compares with the site in the shared session, which each row sets first.
 */
import { afterEach, expect, test } from 'vitest'
import { session } from '@/session/session'
import { isOnSite, pageAddress } from './page_address'

// The session outlives a test, so the site is reset to null.
afterEach(() => {
  session.site.showDomain = null
})

// Addresses that belong to the operator's website get the player's token.
test.each([
  ['https://kelvo.test', 'https://kelvo.test/jackpot?a=1', true],
  ['https://kelvo.test', 'http://kelvo.test/jackpot', false],
  ['http://localhost:5173', 'http://localhost:5173/jackpot', true],
  ['http://localhost:5173', 'http://localhost:5174/jackpot', false],
  ['https://kelvo.test', 'https://kelvo.test.evil.test/jackpot', false],
  ['https://kelvo.test', 'https://kelvo.test@evil.test/jackpot', false],
  ['https://kelvo.test', 'https://evil.test/?https://kelvo.test', false],
  ['https://kelvo.test', 'data:text/html,<p>', false],
  [null, 'https://kelvo.test/jackpot', false],
])('with the site %s, %s lies on it: %s', (site, address, isOn) => {
  session.site.showDomain = site
  expect(isOnSite(address)).toBe(isOn)
})

test.each([
  ['https://pay.test/a?b=1', 'https://pay.test/a?b=1'],
  ['pay.test/a', 'http://pay.test/a'],
  [
    '<!doctype html><p>50 % & #1</p>',
    'data:text/html;charset=utf-8,%3C!doctype%20html%3E%3Cp%3E50%20%25%20%26%20%231%3C%2Fp%3E',
  ],
])('%s is loaded as %s', (url, address) => expect(pageAddress(url)).toBe(address))
