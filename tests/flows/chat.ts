/*
 * Checks that a chat message is neither lost nor doubled, and that a mute ends on time. The first
 * test registers Ola by requests, writes as a guest, and carries the same text through a login, a
 * refusal and a reload until it is posted. The second test needs the state that the first leaves
 * behind: Ola logged in, with the chat open.
 */
import type { Route } from 'playwright'
import { expect, test } from 'vitest'
import { logIn, usePhone } from '../phone'

const phone = usePhone()
const field = () => phone.page.getByPlaceholder('Your Message')
const send = () => phone.page.getByRole('button', { name: 'Send', exact: true })

const TEXT = 'Is anybody here from Cebu?'
/**
 * Counts the rows with the text, so that a message shown twice gives 2.
 */
const inRoom = () => phone.page.locator('.message-row').getByText(TEXT).count()

async function openChat() {
  await phone.page.locator('nav').getByText('Chat').tap()
  await field().waitFor()
}

test('a message survives a login, a refusal and a restart, and is sent once', async () => {
  const { page, context } = phone
  // Closes the chat's rules, which everybody sees on the first visit.
  await page.addLocatorHandler(page.getByRole('button', { name: 'Got it' }), (known) => known.tap())
  const post = async (path: string, data: object) => (await page.request.post(path, { data })).json()
  await post('/api/web/sendRegisterEmailCode', { account: 'ola@kelvo.test' })
  // The code exists once the request above has been answered, and the registration below needs it.
  const { data: code } = await (await page.request.get('/operator/codes?account=ola@kelvo.test')).json()
  const player = { email: 'ola@kelvo.test', username: 'Ola', password: 'Secret12', areaCode: 'PH', code }
  await post('/api/web/registerByCode', player)

  await openChat()
  await field().fill(TEXT)
  // A guest can't send yet: the tap leads to the login, and the text has to wait in the meantime.
  await send().tap()
  await logIn(page, 'ola@kelvo.test')

  const SEND = '**/sendTextMessage'
  const refuse = (route: Route) => route.fulfill({ json: { code: 10021003, message: 'Too fast' } })
  await openChat()
  // Answers in place of the server, so the refused message is not posted and can't be counted at
  // the end.
  await context.route(SEND, refuse)
  await send().tap()
  await page.getByText('The chat frequency is too fast').waitFor()
  await context.unroute(SEND, refuse)
  await page.reload()
  await openChat()
  // Nothing was typed since the reload, so the text must come from what the app had kept.
  await expect.poll(() => field().inputValue()).toBe(TEXT)

  // The message is posted, but the answer gets lost.
  await context.route(SEND, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await send().tap()
  // The field is emptied although the request failed, which shows that the app found out that its
  // message had arrived.
  await expect.poll(() => field().inputValue()).toBe('')
  await expect.poll(inRoom).toBe(1)
})

test('a mute that is lifted while the phone is offline ends once it is online again', async () => {
  const { page } = phone
  const ask = (path: string, data = {}) => page.request.post(`/operator/${path}`, { data })
  await ask('chat/mute', { username: 'Ola', lasting: 600_000 })
  await page.getByText('Banned', { exact: true }).waitFor()
  await ask('drop_lines')
  // Lifted after the lines were dropped, so that the app has to learn of it when it connects
  // again.
  await ask('chat/mute', { username: 'Ola', lasting: 0 })
  await field().waitFor()
})
