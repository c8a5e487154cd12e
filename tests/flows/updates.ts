/*
 * Plays the operator's side of two kinds of update by answering its calls on the page, and follows
 * what the app shows and keeps. An answer has to be in place before the reload, so that the
 * restarted app gets it. Both tests share one phone, so the second goes on with the page and the
 * list of errors that the first leaves behind.
 */
import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone()

/** Sets what the operator answers to this phone. */
const offer = (call: string, data: object | null) =>
  phone.page.route(`**/api/web/game/${call}`, (route) =>
    route.fulfill({ json: { code: 0, message: null, traceId: '1', data } }),
  )

test('pictures are replaced without a new build, and stay after the restart that the drawer offers', async () => {
  const { page } = phone
  const appUrls = new URL('/operator/updates/sound/27.zip', page.url()).href
  await offer('getAppHotVersion', { appUrls, isEffect: 1, isHint: 1, version: '27' })
  await page.reload()
  // The drawer's button turns from white to gold.
  const drawing = () =>
    page
      .locator('.kx-app-bar .drawer img:not(.update)')
      .evaluate(async (image: HTMLImageElement) => (await fetch(image.src)).text())
  const isGold = () => expect.poll(drawing, { timeout: 15_000 }).toContain('#f4ca59')
  await isGold()
  // Playwright asks the newest route first, so this takes the offer back. Gold after the restart
  // then has to come from what the phone has kept.
  await offer('getAppHotVersion', null)
  await page.locator('.kx-app-bar .drawer').tap()
  await page.getByRole('button', { name: 'Restart Now' }).tap()
  await page.getByText('Restart Now').waitFor({ state: 'detached' })
  await isGold()
  await page.locator('.kx-app-bar .drawer').tap()
  await page.getByText('1.4.0.27').waitFor()
})

test('a newer package is offered, downloaded and ready to install after a restart', async () => {
  const { page } = phone
  const appUrl = new URL('/operator/updates/kelvo.apk', page.url()).href
  await offer('appVersion', { appSize: '25165824', appUrl, status: 1, version: '1.5.0' })
  await page.reload()
  await page.getByRole('button', { name: 'Upgrade Now' }).tap()
  await page.getByRole('button', { name: 'Install Now' }).waitFor()
  // "Upgrade Now" isn't tapped again, so the finished download must have been remembered.
  await page.reload()
  await page.getByRole('button', { name: 'Install Now' }).waitFor()
  await page.getByRole('button', { name: 'Close' }).tap()
  expect(await page.getByText('Found new version').count()).toBe(0)
  expect(phone.errors).toEqual([])
})
