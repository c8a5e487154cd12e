// Measures the built app in Chromium with the processor slowed four times. Prints figures, fails nothing.
import { chromium } from 'playwright'
import { preview } from 'vite'
import { findChromium } from '../build/chromium.js'

const SLOWER = 4

const server = await preview({ logLevel: 'error', preview: { port: 0, strictPort: false } })
const address = `http://localhost:${server.httpServer.address().port}`
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--mute-audio'],
})

async function open() {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  await context.addCookies([{ name: 'popups', value: 'seen', url: address }])
  const page = await context.newPage()
  // Once the bar with the tabs is drawn and the page has time for a tap.
  await page.addInitScript(() => {
    window.__usable = new Promise((done) => {
      const look = () =>
        requestAnimationFrame(() =>
          document.querySelector('nav') ? setTimeout(() => done(performance.now())) : look(),
        )
      look()
    })
  })
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  const bytes = { script: 0, other: 0 }
  const kinds = new Map()
  await session.send('Network.enable')
  session.on('Network.responseReceived', ({ requestId, type }) => kinds.set(requestId, type))
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const kind = /Script|Stylesheet|Document/.test(kinds.get(requestId)) ? 'script' : 'other'
    bytes[kind] += encodedDataLength
  })
  await page.goto(address, { waitUntil: 'commit' })
  return { page, context, bytes }
}

function summary(times) {
  const within = times.filter((time) => time <= 17.5).length / times.length
  return `${(100 * within).toFixed(1)} % of ${times.length} frames within 17 ms, longest ${Math.max(...times).toFixed(0)} ms`
}

/** Collects the time between frames while `work` runs. */
async function frames(page, work) {
  await page.evaluate(() => {
    const times = (window.__frames = [])
    let before = performance.now()
    const step = (now) => {
      times.push(now - before)
      before = now
      window.__counting = requestAnimationFrame(step)
    }
    window.__counting = requestAnimationFrame(step)
  })
  await work()
  const times = await page.evaluate(() => {
    cancelAnimationFrame(window.__counting)
    return window.__frames.slice(1)
  })
  return summary(times)
}

/** The same for what the screen shows: the browser moves what it can without the page's scripts. */
async function shownFrames(page, work) {
  const session = await page.context().newCDPSession(page)
  const draws = []
  session.on('Tracing.dataCollected', ({ value }) => {
    for (const { name, ts } of value) if (name === 'DrawFrame') draws.push(ts / 1000)
  })
  await session.send('Tracing.start', { categories: 'disabled-by-default-devtools.timeline.frame' })
  await work()
  const end = new Promise((done) => session.once('Tracing.tracingComplete', done))
  await session.send('Tracing.end')
  await end
  draws.sort((a, b) => a - b)
  return summary(draws.slice(1).map((time, i) => time - draws[i]))
}

const visits = []
for (let i = 0; i < 5; i++) {
  const visit = await open()
  visits.push({ ...visit, usable: await visit.page.evaluate(() => window.__usable) })
  await visit.page.waitForTimeout(1500)
  if (i < 4) await visit.context.close()
}
const { page, context, bytes } = visits.at(-1)
const times = visits.map(({ usable }) => usable).toSorted((a, b) => a - b)
console.log(
  `root page usable after ${times[2].toFixed(0)} ms, ${(bytes.script / 1024).toFixed(0)} KB of script and style`,
)

/** Flicks as a thumb would, with the list gliding on after each. */
async function fling(page, flicks) {
  const session = await context.newCDPSession(page)
  const touch = (type, ...touchPoints) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
  for (const distance of flicks) {
    const start = distance < 0 ? 600 : 300
    await touch('touchStart', { x: 190, y: start })
    for (let i = 1; i <= 8; i++) await touch('touchMove', { x: 190, y: start + (distance * i) / 8 })
    await touch('touchEnd')
    await page.waitForTimeout(400)
  }
}
const DOWN_AND_UP = [...Array(12).fill(-300), ...Array(6).fill(300)]
// The stand-in operator draws its pictures when first asked, which no server would.
await fling(page, DOWN_AND_UP)
console.log(`lobby, at rest: ${await frames(page, () => page.waitForTimeout(5000))}`)
console.log(`lobby, flicked: ${await frames(page, () => fling(page, DOWN_AND_UP))}`)

/** Loads all games of a list, as after a long search for one, and flicks from its middle. */
async function flickGames(where, list) {
  await page.waitForTimeout(1500)
  const games = await page.locator(list).evaluate(async (scroller) => {
    for (let height = 0, waits = 0; waits < 20; waits++) {
      if (scroller.scrollHeight > height) waits = 0
      height = scroller.scrollTop = scroller.scrollHeight
      await new Promise((done) => setTimeout(done, 50))
    }
    scroller.scrollTop /= 2
    const rows = scroller.querySelector('.kx-rows.columns')
    const step = rows.querySelector('.kx-tile').offsetHeight + 8
    return rows.children.length * Math.round(rows.offsetHeight / step)
  })
  await fling(page, DOWN_AND_UP)
  console.log(`${games} games ${where}, flicked: ${await frames(page, () => fling(page, DOWN_AND_UP))}`)
}
await page.locator('.section-header', { hasText: 'Slots' }).tap()
await flickGames('on a page of their own', '[data-name="/recommend"] .scroller')
await page.getByRole('button', { name: 'Back' }).tap()
await page.getByRole('tab', { name: 'Slots' }).first().tap()
await flickGames('in a tab', '.scroller')

const tool = (path, body) =>
  fetch(`${address}/operator/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
const burst = (type, payload) =>
  frames(page, async () => {
    await tool('push', { type, payload, times: 1000, within: 1000 })
    await page.waitForTimeout(500)
  })
console.log(
  `1,000 pushes within a second: ${await burst('push_home_announcement', { id: 1, text: 'x'.repeat(200) })}`,
)

await page.locator('nav').getByText('Chat').tap()
await page.getByRole('button', { name: 'I Already Know' }).tap()
await tool('chat', { pace: 0 })
await page.waitForTimeout(3000)
const talk = tool('chat/burst', { each: 50, lasting: 12 })
const UP_AND_DOWN = [...Array(8).fill(250), ...Array(6).fill(-250), ...Array(6).fill(250)]
console.log(`chat, 50 messages a second, flicked: ${await frames(page, () => fling(page, UP_AND_DOWN))}`)
await talk
await context.close()

/** The prize wheel, opened by a player with a spin left. */
async function openWheel() {
  const { page } = await open()
  const post = async (path, data, headers) =>
    (await (await page.request.post(`${address}${path}`, { data, headers })).json()).data
  const form = { accountName: 'bench', username: 'Bench', password: 'Secret12', areaCode: 'PH' }
  const { token: Token } = await post('/api/web/register', form)
  await post('/operator/turntable', { amount: '80.00', times: 1, spins: 1 }, { Token })
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill(form.accountName)
  await page.getByLabel('Password', { exact: true }).fill(form.password)
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.locator('.account-page').waitFor({ state: 'detached' })
  await page.locator('button.drawer').tap()
  await page.getByText('Spin', { exact: true }).tap()
  await page.getByRole('button', { name: 'Spin', exact: true }).waitFor()
  await page.waitForTimeout(2000)
  return page
}
const wheel = await openWheel()
const spin = await shownFrames(wheel, async () => {
  await wheel.getByRole('button', { name: 'Spin', exact: true }).tap()
  await wheel.waitForTimeout(5000)
})
console.log(`a spin of the prize wheel: ${spin}`)

await browser.close()
await server.close()
