/*
 * Runs the operator's server on a real port and checks the web pages that the app opens. The app's
 * calls, made with language and token, supply the addresses of the pages, which are then fetched
 * as a browser would.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, expect, test } from 'vitest'
import ar from '../src/translation/ar.json'
import { sportsbooks } from './games/catalogue'
import { answer } from './main'
import { addPlayer, openSession } from './players'

/**
 * Port 0 lets the system choose a free one, so `address` has to ask the server for it.
 */
const server = createServer((request, response) => void answer(request, response)).listen(0)
afterAll(() => void server.close())
const address = () => `http://localhost:${(server.address() as AddressInfo).port}`

test('web pages are in the language of the app, with amounts in the currency of the player', async () => {
  const player = addPlayer({ areaCurrency: 'VND' })
  const headers = { 'Content-Type': 'application/json', language: 'ar', token: openSession(player) }
  const call = async (path: string, body = {}) => {
    const options = { method: 'POST', headers, body: JSON.stringify(body) }
    return (await (await fetch(address() + path, options)).json()).data
  }
  const banners = await call('/api/web/activityBanner/list')
  // Takes the first and the fourth banner by position, so a new order of the banners breaks the
  // test.
  const [welcome, , , vip] = banners.map(({ imageList }: any) => address() + imageList[0].url)
  const game = { gameId: sportsbooks[0]!.baseId, gameCurrency: 'VND', walletCurrency: 'VND' }
  const { url: sports } = await call('/api/web/tripartiteGame/login', game)

  const expected = {
    [welcome]: [ar.wallet_minimum_deposit, '₫50,000.00'],
    [vip]: [ar.vip_exp, '₫20,000.00'],
    [sports]: [ar.home_bets_my_bets],
  }
  for (const [page, texts] of Object.entries(expected)) {
    // Sent without the headers for language and token, so the page must learn both language and
    // currency through its address.
    const html = await (await fetch(page)).text()
    for (const text of ['dir="rtl"', ...texts]) expect(html).toContain(text)
  }
})
