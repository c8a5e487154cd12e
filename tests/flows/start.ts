/*
 * Checks how the app starts and loads its files, on one phone set to Mexican Spanish, which is why
 * the texts looked for are Spanish. The phone is shared, so the offline test ends by going back to
 * the root page, where the next one begins. That one replaces answers of the server to play a new
 * release.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone({ locale: 'es-MX' })
const wallet = () => phone.page.getByText('Billetera', { exact: true })
const login = () => phone.page.locator('[data-name="/login"]')

test('the first start opens the root page in the language of the device, without an error', async () => {
  await wallet().waitFor()
  expect(phone.errors).toEqual([])
})

test('the first file has no library for calculations, and the notices cover all packages', async () => {
  const { request } = phone.page
  // Takes the first script in the head as the first file. The marker searched for in it is the
  // text with which decimal.js begins its error messages.
  const address = await phone.page.locator('head script[src]').first().getAttribute('src')
  const first = await (await request.get(address!)).text()
  expect(first.includes('[DecimalError]')).toBe(false)
  const notices = await (await request.get('/licenses.txt')).text()
  // Used by a script, by a worker, and for pictures.
  for (const name of ['vue', 'fflate', 'lucide-static']) expect(notices).toContain(`\n${name} `)
})

test('a page opened offline can be closed, and loads once the phone is online', async () => {
  const { page, context } = phone
  await context.setOffline(true)
  await wallet().tap()
  // The bar with its button has to work although the content of the page could not be loaded.
  await login().locator('.page-bar button').tap()
  await login().waitFor({ state: 'detached' })
  // Opened while still offline. Nothing is tapped after the network returns, so the page has to
  // load its form by itself.
  await wallet().tap()
  await context.setOffline(false)
  await login().locator('form').waitFor()
  await page.goBack()
})

test('if a new release has removed a file, the app reloads, but never over typed text', async () => {
  const { page, context } = phone
  await wallet().tap()
  const name = login().getByRole('textbox').first()
  await name.fill('maria')

  // While this is true, the scripts of the app are answered with 404. The first navigation to the
  // start page ends that, as a reload would bring the new files.
  let isGone = true
  await context.route('**/app/*.js', (route) => (isGone ? route.fulfill({ status: 404 }) : route.continue()))
  // Tells a reload from a mere look at the start page. A look gets the page with its first `/app/`
  // changed to `/app/new_`, so that it appears to belong to another release.
  await context.route('/', async (route) => {
    if (route.request().isNavigationRequest()) isGone = false
    if (!isGone) return route.continue()
    const page = await (await route.fetch()).text()
    await route.fulfill({ contentType: 'text/html', body: page.replace('/app/', '/app/new_') })
  })
  const asked = page.waitForResponse('/')
  await login().getByText('¿Olvidaste tu contraseña?').tap()
  // Waits for the whole body, so that the app has what it needs to decide on a reload before the
  // text is checked.
  await (await asked).finished()
  await page.goBack()
  expect(await name.inputValue()).toBe('maria')

  // Closes the login page and the typed text with it, so nothing stands in the way of a reload any
  // more.
  await page.goBack()
  // The search page is not among those that the app loads in advance, so its file is missing now.
  const search = page.locator('.search-button')
  await search.waitFor()
  // No real tap: Playwright could repeat it after the app has reloaded.
  await search.evaluate((button: HTMLElement) => button.click())
  // Only a navigation sets this to false, so the poll shows that the app has really reloaded.
  await expect.poll(() => isGone).toBe(false)
  await search.tap()
  await page.locator('[data-name="/search_game"]').getByRole('textbox').waitFor()
})

test('a shared link to a chat channel opens the app', async () => {
  // The address has two question marks, so an ordinary parser reads the channel as
  // `999999?playerId=7`. The app has to start all the same.
  await phone.page.goto('/home?kx_channel=999999?playerId=7')
  await wallet().waitFor()
})
