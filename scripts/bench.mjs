// Measures the built app in Chromium with the processor slowed four times. Prints figures, fails nothing.
import { availableParallelism, loadavg } from 'node:os'
import { chromium } from 'playwright'
import { preview } from 'vite'
import { findChromium } from '../build/chromium.js'

const SLOWER = 4
const FRAME = 1000 / 60
/** A mobile connection, in bytes a second and milliseconds. */
const LINE = { offline: false, downloadThroughput: 200_000, uploadThroughput: 94_000, latency: 150 }

/** Prints a figure, and how busy the machine was. Above 1, other programs have slowed the measurement down. */
const report = (figure) =>
  console.log(`${figure} (load ${(loadavg()[0] / availableParallelism()).toFixed(1)} a core)`)

const server = await preview({ logLevel: 'error', preview: { port: 0, strictPort: false } })
const address = `http://localhost:${server.httpServer.address().port}`
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--mute-audio'],
})

async function open({ line } = {}) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  await context.addCookies([{ name: 'popups', value: 'seen', url: address }])
  const page = await context.newPage()
  // Notes the time of the first frame with the tab bar, and of the first one with a game's cover.
  await page.addInitScript(() => {
    const shown = (found) =>
      new Promise((done) => {
        const look = () =>
          requestAnimationFrame(() => (found() ? setTimeout(() => done(performance.now())) : look()))
        look()
      })
    window.__usable = shown(() => document.querySelector('nav'))
    window.__cover = shown(() =>
      [...document.querySelectorAll('.game-tile img')].some(
        (cover) => cover.complete && cover.naturalWidth && cover.getBoundingClientRect().top < innerHeight,
      ),
    )
  })
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  const bytes = { script: 0, other: 0 }
  const kinds = new Map()
  await session.send('Network.enable')
  if (line) await session.send('Network.emulateNetworkConditions', line)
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

/** Returns the times between frames while `work` runs. */
async function frameTimes(page, work) {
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
  return page.evaluate(() => {
    cancelAnimationFrame(window.__counting)
    return window.__frames.slice(1)
  })
}
const frames = async (page, work) => summary(await frameTimes(page, work))

/**
 * Like `frames`. Also measures for how long too few games were visible: less than 85 % of the area that they cover at
 * rest.
 */
async function gamesAndFrames(page, list, work) {
  await page.locator(list).evaluate((scroller) => {
    const { top, bottom } = scroller.getBoundingClientRect()
    const rows = scroller.querySelector('.kx-rows.columns')
    const heightOnScreen = (element) => {
      const box = element.getBoundingClientRect()
      return Math.max(0, Math.min(box.bottom, bottom) - Math.max(box.top, top))
    }
    const covered = () => {
      const tiles = [...rows.querySelectorAll('.game-tile')]
      return tiles.reduce((sum, tile) => sum + heightOnScreen(tile), 0) / heightOnScreen(rows)
    }
    const atRest = covered()
    window.__missing = 0
    let before = performance.now()
    const look = (now) => {
      if (covered() < 0.85 * atRest) window.__missing += now - before
      before = now
      window.__looking = requestAnimationFrame(look)
    }
    window.__looking = requestAnimationFrame(look)
  })
  const inTime = await frames(page, work)
  const missing = await page.evaluate(() => (cancelAnimationFrame(window.__looking), window.__missing))
  return `games missing for ${missing.toFixed(0)} ms, ${inTime}`
}

/**
 * Like `frames`, but for animations that the browser draws without the page's scripts. It may draw one frame late and
 * the next one early, so this compares the number of frames with the expected one.
 */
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
  const gaps = draws.slice(1).map((time, i) => time - draws[i])
  const due = Math.round((draws.at(-1) - draws[0]) / FRAME)
  return `${gaps.length} of ${due} frames shown, longest gap ${Math.max(...gaps).toFixed(0)} ms`
}

// Loads the pictures once, because the stand-in operator draws each one at its first request. A real server wouldn't.
const warmUp = await open()
await warmUp.page.evaluate(() => window.__cover)
await warmUp.context.close()

const starts = []
for (let i = 0; i < 5; i++) {
  const { page, context, bytes } = await open({ line: LINE })
  const [usable, cover] = await page.evaluate(() => Promise.all([window.__usable, window.__cover]))
  starts.push({ usable, cover, script: bytes.script })
  await context.close()
}
const middle = (key) => starts.map((start) => start[key]).toSorted((a, b) => a - b)[2]
report(
  `on a phone's line: tabs after ${middle('usable').toFixed(0)} ms, first cover after ${middle('cover').toFixed(0)} ms, ${(middle('script') / 1024).toFixed(0)} KB of script and style until then`,
)

console.log("What follows is measured without a phone's line, unless it says so.")
const { page, context } = await open()
await page.evaluate(() => window.__cover)
await page.waitForTimeout(1500)

/** Taps with a raw touch event. Playwright's own tap takes longer than the page needs to react. */
async function touch(page, target) {
  const { x, y, width, height } = await target.boundingBox()
  await page.waitForTimeout(300)
  const session = await page.context().newCDPSession(page)
  const send = (type, ...touchPoints) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await send('touchStart', { x: x + width / 2, y: y + height / 2 })
  await send('touchEnd')
  await session.detach()
}

/** Flicks the page several times, and lets it glide on after each. */
async function fling(page, flicks) {
  await page.evaluate(() => {
    const tops = new Map()
    window.__moved = 0
    window.__follow ??=
      document.addEventListener(
        'scroll',
        ({ target }) => {
          window.__moved += Math.abs(target.scrollTop - (tops.get(target) ?? target.scrollTop))
          tops.set(target, target.scrollTop)
        },
        { capture: true, passive: true },
      ) ?? true
  })
  const session = await context.newCDPSession(page)
  const touch = (type, ...touchPoints) => session.send('Input.dispatchTouchEvent', { type, touchPoints })
  for (const distance of flicks) {
    const start = distance < 0 ? 600 : 300
    // Sent without waiting for the page, like a real finger's.
    const sent = [touch('touchStart', { x: 190, y: start })]
    for (let i = 1; i <= 8; i++) {
      await page.waitForTimeout(8)
      sent.push(touch('touchMove', { x: 190, y: start + (distance * i) / 8 }))
    }
    sent.push(touch('touchEnd'))
    await page.waitForTimeout(400)
    await Promise.all(sent)
  }
  await session.detach()
  const moved = await page.evaluate(() => window.__moved)
  if (moved < 300 * flicks.length * 0.5)
    console.warn(`The next figure is none: the page moved by ${moved} px only`)
}
const DOWN_AND_UP = [...Array(12).fill(-300), ...Array(6).fill(300)]
await fling(page, DOWN_AND_UP)
report(`lobby, at rest: ${await frames(page, () => page.waitForTimeout(5000))}`)
report(`lobby, flicked: ${await frames(page, () => fling(page, DOWN_AND_UP))}`)

// Collects the covers of games, so that the operator can draw them before they are measured.
const covers = new Set()
page.on('response', async (response) => {
  if (response.url().endsWith('/getGameInfoPage'))
    for (const [path] of (await response.text()).matchAll(/\/operator\/games\/[^"]+/g)) covers.add(path)
})

/** Loads hundreds of games of a list, and flicks it from the middle. */
async function flickGames(where, list) {
  await page.waitForTimeout(1500)
  const games = await page.locator(list).evaluate(async (scroller) => {
    for (let height = 0, waits = 0; waits < 20 && height < 40_000; waits++) {
      if (scroller.scrollHeight > height) waits = 0
      height = scroller.scrollTop = scroller.scrollHeight
      await new Promise((done) => setTimeout(done, 50))
    }
    scroller.scrollTop /= 2
    const rows = scroller.querySelector('.kx-rows.columns')
    const step = rows.querySelector('.kx-tile').offsetHeight + 8
    return rows.children.length * Math.round(rows.offsetHeight / step)
  })
  await Promise.all([...covers].map(async (path) => (await fetch(address + path)).arrayBuffer()))
  // Each flick makes the list faster: more of them in a row would reach its end.
  const [down, up] = [Array(5).fill(-300), Array(5).fill(300)]
  const unseen = await gamesAndFrames(page, list, () => fling(page, down))
  report(`${games} games ${where}, flicked, not seen yet: ${unseen}`)
  const seen = await gamesAndFrames(page, list, () => fling(page, [...up, ...down, ...up, ...down]))
  report(`the same, seen: ${seen}`)
}
/** Waits until a list has stopped. A tap on a moving list would only stop it. */
const settle = () => page.waitForTimeout(2000)
await settle()
await page.locator('.section-header', { hasText: 'Slots' }).tap()
await flickGames('on a page of their own', '[data-name="/recommend"] .scroller')
await settle()
await page.getByRole('button', { name: 'Back', exact: true }).tap()
/** Taps a tab. Returns how long it took until the tab was marked, and until the first cover was drawn. */
async function tapTab(name) {
  const tab = page.getByRole('tab', { name }).first()
  const measured = tab.evaluate(
    (tab) =>
      new Promise((done) => {
        let marked
        tab.addEventListener('click', ({ timeStamp }) => {
          const look = () =>
            requestAnimationFrame(() => {
              const now = performance.now() - timeStamp
              if (tab.ariaSelected === 'true') marked ??= now
              const covers = document.querySelectorAll('.kx-rows .game-tile img')
              const isDrawn = (cover) => cover.complete && cover.naturalWidth && cover.checkVisibility()
              if ([...covers].some(isDrawn)) done([marked, now])
              else look()
            })
          look()
        })
      }),
  )
  await touch(page, tab)
  return measured
}
// Loads the games of the tab once, so that the next taps only measure the page itself.
await tapTab('Slots')
const taps = []
for (let i = 0; i < 5; i++) {
  await page.getByRole('tab', { name: 'Lobby' }).first().tap()
  await page.waitForTimeout(1000)
  taps.push(await tapTab('Slots'))
  await page.waitForTimeout(500)
}
const [marked, drawn] = [0, 1].map((i) => taps.map((tap) => tap[i]).toSorted((a, b) => a - b)[2])
report(`a tap on a tab: marked after ${marked.toFixed(0)} ms, first cover after ${drawn.toFixed(0)} ms`)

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
report(
  `1,000 pushes within a second: ${await burst('notify', { type: 'push_vip_level_up', data: { level: 3 } })}`,
)

await settle()
await page.locator('nav').getByText('Chat').tap()
await page.getByRole('button', { name: 'Got it' }).tap()
await tool('chat', { pace: 0 })
await page.waitForTimeout(3000)
const heard = await frameTimes(page, () => tool('chat/burst', { each: 50, lasting: 10 }))
const late = heard.slice(-heard.length / 2)
const pictures = (times) => ((1000 * times.length) / times.reduce((a, b) => a + b)).toFixed(0)
report(
  `chat, 50 messages a second for ten seconds: ${pictures(heard)} pictures a second, ${pictures(late)} at the end`,
)
const talk = tool('chat/burst', { each: 50, lasting: 12 })
const UP_AND_DOWN = [...Array(8).fill(250), ...Array(6).fill(-250), ...Array(6).fill(250)]
report(`chat, 50 messages a second, flicked: ${await frames(page, () => fling(page, UP_AND_DOWN))}`)
await talk
await context.close()

/** Registers a player who has one spin of the prize wheel left, and logs him in. */
async function openAs(accountName, options) {
  const { page } = await open(options)
  const post = async (path, data, headers) =>
    (await (await page.request.post(`${address}${path}`, { data, headers })).json()).data
  const form = { accountName, username: accountName, password: 'Secret12', areaCode: 'PH' }
  const { token: Token } = await post('/api/web/register', form)
  await post('/operator/turntable', { amount: '80.00', times: 1, spins: 1 }, { Token })
  await page.locator('nav').getByText('Wallet').tap()
  await page.getByLabel('Email / Phone / Login ID').fill(form.accountName)
  await page.getByLabel('Password', { exact: true }).fill(form.password)
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.locator('.account-page').waitFor({ state: 'detached' })
  return page
}

/**
 * Notes the time of the last tap, and of the last visible change to the top page: a new element, a loaded picture, or
 * the end of its animation.
 */
const watchPages = () => {
  addEventListener('click', ({ timeStamp }) => (window.__tapped = timeStamp), { capture: true })
  const isSeen = (node) => {
    if (!node.closest?.('.layer:last-of-type')) return false
    const { top, left, right } = node.getBoundingClientRect()
    return top < window.innerHeight && left < window.innerWidth && right > 0
  }
  const changed = () => (window.__changed = performance.now())
  const note = (...nodes) => requestAnimationFrame(() => setTimeout(() => nodes.some(isSeen) && changed()))
  addEventListener('load', ({ target }) => note(target), { capture: true })
  addEventListener('transitionend', ({ target }) => target.matches('.layer') && changed())
  new MutationObserver((changes) => note(...changes.flatMap(({ addedNodes }) => [...addedNodes]))).observe(
    document.body,
    { childList: true, subtree: true },
  )
}

/** Opens a page from the drawer. Returns how long it took until the page no longer changed. */
async function openPage(page, entry) {
  await page.locator('button.drawer').tap()
  await page.waitForTimeout(1000)
  await touch(page, page.locator('.kx-drawer-page').getByText(entry, { exact: true }))
  await page.waitForTimeout(5000)
  const time = await page.evaluate(() => window.__changed - window.__tapped)
  await page.goBack()
  await page.waitForTimeout(1000)
  return time
}
const visitor = await openAs('visitor', { line: LINE })
await visitor.evaluate(watchPages)
await visitor.waitForTimeout(5000)
const openings = []
for (const entry of ['Refer & Earn', 'VIP', 'Spin'])
  openings.push([await openPage(visitor, entry), await openPage(visitor, entry)])
const [first, again] = [0, 1].map((i) => openings.map((times) => times[i]).toSorted((a, b) => a - b)[1])
report(
  `a page on a phone's line: whole after ${first.toFixed(0)} ms the first time, ${again.toFixed(0)} ms the next`,
)
await visitor.context().close()

const wheel = await openAs('spinner')
await wheel.locator('button.drawer').tap()
await wheel.getByText('Spin', { exact: true }).tap()
await wheel.getByRole('button', { name: 'Spin', exact: true }).waitFor()
await wheel.waitForTimeout(2000)
const spin = await shownFrames(wheel, async () => {
  await wheel.getByRole('button', { name: 'Spin', exact: true }).tap()
  await wheel.waitForTimeout(5000)
})
report(`a spin of the prize wheel: ${spin}`)

await browser.close()
await server.close()
