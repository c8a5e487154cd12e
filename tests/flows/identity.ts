/*
 * Covers what a player proves about herself: an e-mail address by a code, and her identity by a
 * form and two pictures. The tests share one page, and the first ends with a logout, so that the
 * second can log in as another player. Players are registered by requests, while the steps under
 * test go through the app. The helpers for dates, pictures and leaving the app work on whatever
 * page is open.
 */
import { expect, test } from 'vitest'
import { codeFor, logIn, usePhone } from '../phone'

const phone = usePhone()
const seen = (text: string) => phone.page.getByText(text).last().waitFor()
const tap = (name: string) => phone.page.getByRole('button', { name, exact: true }).last().tap()

async function comeIn(account: string) {
  const { page } = phone
  await page.locator('nav').getByText('Wallet').tap()
  await logIn(page, account)
}

/** Registers a player who has changed her e-mail address and not confirmed the new one. */
async function registerIris() {
  // Gives back just the data of the answer, which holds the token after a registration.
  const post = async (path: string, data: object, headers = {}) =>
    (await (await phone.page.request.post(path, { data, headers })).json()).data
  const email = 'iris.old@kelvo.test'
  await post('/api/web/sendRegisterEmailCode', { account: email })
  const form = {
    email,
    username: 'Iris',
    password: 'Secret12',
    areaCode: 'PH',
    code: await codeFor(phone.page, email),
  }
  const { token } = await post('/api/web/registerByCode', form)
  // The token tells the server whose address to change. No code is entered for the new address, so
  // it stays unconfirmed, but the login below already uses it.
  await post('/api/web/player/updateEmail', { account: 'iris.lane@kelvo.test' }, { Token: token })
}

test('a player verifies a new e-mail address, and logs out', async () => {
  const { page } = phone
  await registerIris()
  await comeIn('iris.lane@kelvo.test')
  await page.locator('.kx-app-bar .drawer').tap()
  await tap('Email')
  const email = page.getByLabel('Email', { exact: true })
  // The saved address is shown masked, so iris.lane appears as iris***.
  await expect.poll(() => email.inputValue()).toBe('iris***@kelvo.test')
  await email.fill('demo@kelvo.test')
  await tap('Save')
  // The address belongs to another account. The refusal must leave the field open for the next
  // attempt.
  await seen('This e-mail address is in use')
  await email.fill('iris.hill@kelvo.test')
  await tap('Save')
  await tap('To Verify')
  await seen('iris.hi***@kelvo.test')
  await page.getByLabel('OTP').fill(await codeFor(page, 'iris.hill@kelvo.test'))
  await tap('Confirm')
  await seen('Email verification successful.')
  await seen('Verified')
  // Once verified, the address can't be edited any more.
  await expect.poll(() => email.isDisabled()).toBe(true)

  await tap('Logout')
  // The first Logout merely opens a dialog, and this one confirms it.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).tap()
  await page.getByRole('button', { name: 'Sign In' }).first().waitFor()
  expect(phone.errors).toEqual([])
})

/** Chooses a date in a sheet with three wheels. */
async function pickDate(field: string | RegExp, [month, day, year]: [string, string, string]) {
  const { page } = phone
  await page.getByRole('button', { name: field }).last().tap()
  // The date comes as month, day, year, but the wheels are turned in the order year, month, day. A
  // day such as the 31st exists in some months only, so the month has to be set before it.
  for (const [wheel, item] of Object.entries({ Year: year, Month: month, Day: day })) {
    const option = page.getByRole('listbox', { name: wheel }).getByRole('option', { name: item, exact: true })
    // Sends the event straight to the option, which also works for one that is scrolled out of
    // sight. A normal tap would have to reach it on the screen.
    await option.dispatchEvent('click')
    await expect.poll(() => option.getAttribute('aria-selected')).toBe('true')
  }
  await tap('Confirm')
}

async function photograph(side: string, source: string) {
  const { page } = phone
  // Each side gets another colour, because the operator refuses equal pictures.
  const buffer = await page.evaluate(async (hue) => {
    const canvas = new OffscreenCanvas(60, 40)
    const context = canvas.getContext('2d')!
    context.fillStyle = `hsl(${hue} 80% 50%)`
    context.fillRect(0, 0, 60, 40)
    // The bytes leave the page as a plain list of numbers, and become a buffer again on the side
    // of the test.
    return [...new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())]
  }, side.length * 40)
  const sent = page.getByText('/100.00%')
  // Counted before the upload, because a picture sent earlier still shows its '/100.00%'.
  const before = await sent.count()
  await tap(side)
  // Has to wait for the chooser before the tap that opens it, or the event could be missed.
  const chooser = page.waitForEvent('filechooser')
  await tap(source)
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: Buffer.from(buffer) })
  await expect.poll(() => sent.count()).toBe(before + 1)
}

/** Hides the app, as when the player opens another one, and waits until it has saved the form. */
async function leaveForAnotherApp() {
  await phone.page.evaluate(() => {
    // Covers the browser's own value on this one document. It stays hidden until the page is
    // loaded again, so a reload should follow.
    Object.defineProperty(document, 'hidden', { value: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  const drafts = () =>
    phone.page.evaluate(
      () =>
        new Promise((done) => {
          // Opened without a version, the database is taken as the app has made it.
          indexedDB.open('kelvo-secrets').onsuccess = ({ target }) => {
            const { result } = target as IDBOpenDBRequest
            const keys = result.transaction('texts').objectStore('texts').getAllKeys()
            keys.onsuccess = () => done(keys.result)
          }
        }),
    )
  // Saving takes a moment, so the keys are read again until the form's is among them.
  await expect.poll(drafts).toContain('KYC')
}

test('a player proves who he is, though the camera ends the app', async () => {
  const { page } = phone
  const post = (path: string, data: object) => page.request.post(path, { data })
  await post('/operator/identity', { after: 500 })
  await post('/api/web/register', {
    accountName: 'norahill',
    username: 'Nora',
    password: 'Secret12',
    areaCode: 'PH',
  })
  await comeIn('norahill')
  // Used twice, since the reload closes the page with the form.
  const openPapers = async () => {
    await page.locator('.kx-app-bar .drawer').tap()
    await tap('KYC')
  }

  await openPapers()
  const fill = (label: string, text: string) => page.getByLabel(label).fill(text)
  await fill('First Name', 'Nora')
  await fill('Last Name', 'Hill')
  await fill('City', 'Cebu')
  await fill('Postal Code', '6000')
  await fill('Residential Address', '7 Rizal Street')
  await fill('Phone Number', '9175550142')
  await fill('Email', 'nora.hill@kelvo.test')
  await fill('ID Number', 'P7654321')
  await pickDate(/Month/, ['November', '5', '1990'])
  await leaveForAnotherApp()
  await page.reload()

  await openPapers()
  // The form is back after the reload, with the number masked: P7654321 becomes P7***321.
  await expect.poll(() => page.getByLabel('ID Number').inputValue()).toBe('P7***321')
  await pickDate(/Start date/, ['January', '31', '2020'])
  await pickDate(/Due date/, ['February', '28', '2090'])
  await page.getByRole('button', { name: 'Submit' }).first().tap()
  await seen('Completed')

  // The two pictures take different ways, one by the camera and one from the album.
  await photograph('Proof Of Identity (Front)', 'Camera')
  await photograph('Proof Of Identity (Back)', 'Choose from Album')
  await tap('Submit')
  await seen('KYC Level 2 Verified')
  // One for the form and one for the pictures.
  await expect.poll(() => page.getByText('Completed').count()).toBe(2)
  expect(phone.errors).toEqual([])
})
