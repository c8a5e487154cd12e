import type { AddressInfo } from 'node:net'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright'
import { type Plugin, preview } from 'vite'
import { afterAll, beforeEach, inject, vi } from 'vitest'
import { findChromium } from '../build/chromium.js'

export interface Phone {
  context: BrowserContext
  page: Page
  /** Errors of the page and of its console. */
  errors: string[]
}

/** Answers come as late as on a mobile connection, so that tests notice what a player would tap or type too early. */
const slowLine: Plugin = {
  name: 'slow-line',
  enforce: 'pre',
  configurePreviewServer: ({ middlewares }) =>
    void middlewares.use('/api', (_request, response, next) => {
      const end = response.end.bind(response) as (...answer: unknown[]) => typeof response
      response.end = (...answer: unknown[]) => (setTimeout(() => end(...answer), 400), response)
      next()
    }),
}

interface World {
  browser: Browser
  address: string
  end: () => Promise<unknown>
}

/** Starts a browser, and an operator that only this test file uses, so that files can't disturb each other. */
async function begin(): Promise<World> {
  const server = await preview({
    logLevel: 'error',
    build: { outDir: inject('app') },
    preview: { port: 0, strictPort: false },
    plugins: [slowLine],
  })
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--mute-audio'],
  })
  const { port } = server.httpServer.address() as AddressInfo
  const end = () => Promise.all([browser.close(), server.close()])
  return { browser, address: `http://localhost:${port}`, end }
}

let world: Promise<World> | undefined
let retried: unknown

async function leave() {
  const left = world
  world = undefined
  await (await left)?.end()
}
afterAll(leave)

/** Delays taps until pages have slid in. Otherwise Playwright would scroll to what it taps, and that turns tabs. */
export const waitForSlides = (context: BrowserContext) =>
  context.on('page', (page) => {
    const sliding = '.layer-enter-active, .layer-leave-active'
    const end = () => page.waitForFunction((sliding) => !document.querySelector(sliding), sliding)
    // Fails if the page has been closed, which doesn't matter.
    page.addLocatorHandler(page.locator(sliding).first(), end).catch(() => {})
  })

/** Opens the app on a simulated phone, for all tests of a file. A repeated test gets a new browser and operator. */
export function usePhone(options: { locale?: string; popups?: boolean; computer?: boolean } = {}): Phone {
  const phone = { errors: [] as string[] } as Phone
  let at: World | undefined
  beforeEach(async ({ task }) => {
    if (task.result?.retryCount && retried !== task) {
      retried = task
      console.warn(`Tried again: ${task.result.errors?.at(-1)?.stack}`)
      await leave()
    }
    const { browser, address } = await (world ??= begin())
    if (at === (await world)) return
    at = await world
    phone.errors.length = 0
    phone.context = await browser.newContext({
      baseURL: address,
      viewport: { width: 375, height: 812 },
      isMobile: !options.computer,
      hasTouch: !options.computer,
      locale: options.locale ?? 'en-US',
    })
    // Without this cookie, the pop-ups of the home page would cover what a test taps first.
    if (!options.popups) await phone.context.addCookies([{ name: 'popups', value: 'seen', url: address }])
    waitForSlides(phone.context)
    phone.page = await phone.context.newPage()
    phone.page.setDefaultTimeout(30_000)
    phone.page.on('pageerror', (error) => phone.errors.push(String(error)))
    phone.page.on('console', (line) => line.type() === 'error' && phone.errors.push(line.text()))
    await phone.page.goto('/')
  })
  return phone
}

/** Reads the one-time code for an account. Waits until it is sent: the dialog that asks for it shows earlier. */
export async function codeFor(page: Page, account: string) {
  const read = async () =>
    (await (await page.request.get(`/operator/codes?account=${account}`)).json()).data as string | null
  return vi.waitUntil(read, { timeout: 15_000 })
}

/** Fills in the login page, and waits until it closes after the login. */
export async function logIn(page: Page, account: string, password = 'Secret12') {
  await page.getByLabel('Email / Phone / Login ID').fill(account)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.locator('.account-page').waitFor({ state: 'detached' })
}
