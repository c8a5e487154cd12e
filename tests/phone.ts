import type { AddressInfo } from 'node:net'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright'
import { preview } from 'vite'
import { afterAll, beforeEach, inject } from 'vitest'
import { findChromium } from '../build/chromium.js'

export interface Phone {
  context: BrowserContext
  page: Page
  /** What a player would never see: errors of the console and of the page. */
  errors: string[]
}

interface World {
  browser: Browser
  address: string
  end: () => Promise<unknown>
}

/** Nothing that other files do can be seen here: the app is served by an operator of its own. */
async function begin(): Promise<World> {
  const settings = { port: 0, strictPort: false }
  const server = await preview({ logLevel: 'error', build: { outDir: inject('app') }, preview: settings })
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

/** A tap on what still slides would make the driver scroll it into view, and that turns tabs. */
export const waitForSlides = (context: BrowserContext) =>
  context.on('page', (page) => {
    const sliding = '.layer-enter-active, .layer-leave-active'
    const end = () => page.waitForFunction((sliding) => !document.querySelector(sliding), sliding)
    // A page that has gone needs none.
    page.addLocatorHandler(page.locator(sliding).first(), end).catch(() => {})
  })

/** A phone for the flows of one file, with the app's root page open. Whatever is tried again begins anew. */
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
    // The home page's pop-ups would lie over whatever a flow begins with.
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

/** On the login page, which leaves once the server has let the player in; his greeting may pass by unseen. */
export async function logIn(page: Page, account: string, password = 'Secret12') {
  await page.getByLabel('Email / Phone / Login ID').fill(account)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.locator('form').getByRole('button', { name: 'Sign In' }).tap()
  await page.locator('.account-page').waitFor({ state: 'detached' })
}
