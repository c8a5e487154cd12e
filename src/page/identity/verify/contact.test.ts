/*
 * Checks how contacts are masked, validated and saved against the test operator, and when the
 * account page opens the code dialog. `open` registers a player, makes him `session.user` and
 * starts a contact on him, so it has to come before `type`, which edits that contact's field and
 * lets its watchers run. The tests then read the field, the flags and the requests gathered in
 * `sent`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { AccountVerifyDialog } from '@/page/account/account_verify/account_verify_dialog'
import { AccountVerifyController } from './account_verify_controller'
import { type Contact, EmailContact, PhoneContact } from './contact'

const sent = useOperator()
const toast = vi.spyOn(KxToastWidget, 'showCustomToast').mockReturnValue()
let contact: Contact

/**
 * The session is filled before the contact starts, because its immediate watcher copies the masked
 * contact into the field at once. `about` overrides the registered data, for example with a saved
 * contact.
 */
async function open(kind: 'email' | 'phone', about: Partial<UserModel> = {}) {
  const accountName = `vera${Math.random().toString(36).slice(2, 9)}`
  const form = { accountName, username: accountName, password: 'Secret12', areaCode: 'PH' }
  const { data } = await UserRepository.userRegister(form)
  session.user = UserModel.fromJson({ ...(data.data as object), ...about })
  contact = kind === 'email' ? new EmailContact() : new PhoneContact()
  startController(contact)
  // Drops the registration's request, so that only the contact's own requests count.
  sent.length = 0
}
const type = async (text: string) => {
  contact.field.text = text
  await vi.waitFor(() => {})
}

beforeEach(() => {
  vi.clearAllMocks()
  locator.put('HttpService', () => new HttpService())
})
afterEach(() => {
  closeController(contact)
  locator.clear()
})

test.each([
  ['email', 'vera.lind@mail.test', 'vera***@mail.test'],
  ['email', 'vl@mail.test', 'vl***@mail.test'],
  ['phone', '9171234999', '91***999'],
  ['phone', '12345', '12345'],
] as const)('a saved %s shows masked, and no edited mask is ever saved', async (kind, saved, masked) => {
  await open(kind, { [kind === 'email' ? 'email' : 'mobile']: saved })
  expect([contact.field.text, contact.isUnsaved, contact.error]).toEqual([masked, false, ''])
  // An edited mask fails `problem`, an address because it still contains `***`, so `save` returns
  // before it sends anything.
  await type(`${masked}x`)
  expect([contact.isUnsaved, await contact.save()]).toEqual([true, undefined])
  expect(contact.error).toBe(kind === 'email' ? 'auth_email_error_tips' : 'auth_phone_error_tips')
  await type(masked)
  expect([contact.isUnsaved, contact.error]).toEqual([false, ''])
  expect(sent).toEqual([])
})

test('a typed contact stays while the account reloads, unless another one was verified', async () => {
  await open('phone')
  await type('9171234999')
  // The watcher replaces only text that equals the previous mask, unless the contact is verified.
  // The typed number differs, so it stays until `verifyMobile` is 1.
  session.user.mobile = '9170000111'
  await vi.waitFor(() => {})
  expect(contact.field.text).toBe('9171234999')
  session.user.verifyMobile = 1
  await vi.waitFor(() => expect(contact.field.text).toBe('91***111'))
})

test('a new address is saved once, and reported as the first; one in use is refused', async () => {
  await open('email')
  const first = `${session.user.accountName}@mail.test`
  await type(first)
  // The second call comes while the first is still running, so it resolves with nothing and sends
  // nothing.
  expect(await Promise.all([contact.save(), contact.save()])).toEqual([true, undefined])
  expect(sent).toHaveLength(1)
  expect(session.user).toMatchObject({ email: first, verifyEmail: 0 })
  expect(contact.field.text).toBe(contact.masked)

  await type(`new.${first}`)
  expect(await contact.save()).toBe(false)
  // While the player corrects the address that he has just saved, it isn't masked.
  contact.field.focused = true
  await type(`old.${first}`)
  await contact.save()
  expect([contact.field.text, contact.isUnsaved]).toEqual([`old.${first}`, false])
  contact.field.focused = false
  await vi.waitFor(() => expect(contact.field.text).toBe(contact.masked))
  await type('demo@kelvo.test')
  expect(await contact.save()).toBe(undefined)
  expect(toast).toHaveBeenCalledExactlyOnceWith('This e-mail address is in use', expect.anything())
  expect(session.user.email).toBe(`old.${first}`)
})

test('after the first save, the code dialog opens by itself, unless the player is typing', async () => {
  // The dialog's promise never settles, so neither does the page's `save` once the dialog is open.
  // That is why the race below also ends on the dialog's call.
  const ask = vi.spyOn(AccountVerifyDialog, 'show').mockReturnValue(new Promise(() => {}) as never)
  for (const isTyping of [true, false]) {
    await open('email', { accountType: 'email', verifyMobile: 1 })
    const page = new AccountVerifyController()
    page.email.field.text = `${session.user.accountName}@mail.test`
    const saving = page.save(page.email)
    // Set while the save is still running: the page looks at the focus only after the answer.
    page.phone.field.focused = isTyping
    await Promise.race([saving, vi.waitUntil(() => ask.mock.calls.length)])
    // The calls aren't cleared between the rounds, so the round that expects none has to come
    // first.
    expect(ask).toHaveBeenCalledTimes(isTyping ? 0 : 1)
    closeController(contact)
  }
})
