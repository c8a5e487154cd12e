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

async function open(path = '/') {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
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
  await page.goto(address + path, { waitUntil: 'commit' })
  return { page, context, bytes }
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
    return window.__frames.slice(1).toSorted((a, b) => a - b)
  })
  const within = times.filter((time) => time <= 17.5).length / times.length
  return `${(100 * within).toFixed(1)} % of ${times.length} frames within 17 ms, longest ${times.at(-1).toFixed(0)} ms`
}

const { page, bytes } = await open()
await page.locator('nav').first().waitFor()
const usable = await page.evaluate(
  () => new Promise((done) => requestAnimationFrame(() => setTimeout(() => done(performance.now())))),
)
console.log(
  `root page usable after ${usable.toFixed(0)} ms, ${(bytes.script / 1024).toFixed(0)} KB of script and style`,
)

await page.waitForTimeout(1500)
const burst = (type, payload) =>
  frames(page, async () => {
    const body = JSON.stringify({ type, payload, times: 1000, within: 1000 })
    await fetch(`${address}/operator/push`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
    })
    await page.waitForTimeout(500)
  })
console.log(
  `1,000 pushes within a second: ${await burst('push_home_announcement', { id: 1, text: 'x'.repeat(200) })}`,
)

await browser.close()
await server.close()
