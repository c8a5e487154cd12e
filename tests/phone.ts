import { type BrowserContext, chromium, type Page } from 'playwright'
import { afterAll, beforeAll, inject } from 'vitest'
import { findChromium } from '../build/chromium.js'

export interface Phone {
  context: BrowserContext
  page: Page
  /** What a player would never see: errors of the console and of the page. */
  errors: string[]
}

/** A phone for the flows of one file, with the app's root page open. */
export function usePhone(options: { locale?: string; popups?: boolean } = {}): Phone {
  const phone = { errors: [] as string[] } as Phone
  beforeAll(async () => {
    const browser = await chromium.launch({
      executablePath: findChromium(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--mute-audio',
      ],
    })
    phone.context = await browser.newContext({
      baseURL: inject('app'),
      viewport: { width: 375, height: 812 },
      isMobile: true,
      hasTouch: true,
      locale: options.locale ?? 'en-US',
    })
    // The home page's pop-ups would lie over whatever a flow begins with.
    if (!options.popups)
      await phone.context.addCookies([{ name: 'popups', value: 'seen', url: inject('app') }])
    phone.page = await phone.context.newPage()
    phone.page.setDefaultTimeout(30_000)
    phone.page.on('pageerror', (error) => phone.errors.push(String(error)))
    phone.page.on('console', (line) => line.type() === 'error' && phone.errors.push(line.text()))
    await phone.page.goto('/')
    return () => browser.close()
  })
  afterAll(() => phone.context?.close())
  return phone
}
