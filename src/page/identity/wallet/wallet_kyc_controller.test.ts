/*
 * Runs the two wallet forms against the test operator: the older one for the way its draft is
 * stored and read back, the newer one for the phone numbers it sends. Each test registers a player
 * and puts him into the session before `open` starts a controller, because the forms load and
 * store data for that player.
 */
import { expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import type { LevelOneController } from './level_one_controller'
import { WalletKycController } from './wallet_kyc_controller'
import { WalletNewKycController } from './wallet_new_kyc_controller'

const sent = useOperator()

/**
 * The state turns idle only after `fill`, so the texts that a test sets afterwards come on top of
 * the loaded data.
 */
async function open<K extends LevelOneController>(kyc: K) {
  startController(kyc)
  await vi.waitFor(() => expect(kyc.viewState).toBe(ViewState.idle))
  return kyc
}

test('the older form restores its draft, which has the old names', async () => {
  const account = { accountName: 'anareyes', username: 'Ana', password: 'Secret12', areaCode: 'PH' }
  session.user = UserModel.fromJson((await UserRepository.userRegister(account)).data.data)
  const { person } = await open(new WalletKycController())
  const texts = {
    firstName: 'Ana',
    birthDate: '11/05/1990',
    residentialAddress: '7 Rizal Street',
    mobile: '9171234567',
    idValidTimeEnd: '01/01/2099',
  }
  for (const [key, text] of Object.entries(texts)) person[key as keyof typeof texts].text = text
  closeController(person)
  // The draft's key ends in the username. The birth date 11/05/1990 is stored in three parts, with
  // the month first, and the end date 01/01/2099 becomes 2099-01-01.
  expect(JSON.parse(KxSharedPrefsUtil.getString('walletKYCDataAna')!)).toMatchObject({
    ...{ firstName: 'Ana', day: '05', month: '11', year: '1990', endTime: '2099-01-01' },
    ...{ address: '7 Rizal Street', phone: '9171234567', isPhoneBind: false, level1AuditStatus: -1 },
  })

  // A second form for the same player has to turn the stored names and dates back into the texts
  // that were typed.
  const again = (await open(new WalletKycController())).person
  for (const [key, text] of Object.entries(texts))
    expect([key, again[key as keyof typeof texts].text]).toEqual([key, text])
})

test('the operator and the payment service get the same number, however it was typed', async () => {
  const account = { accountName: 'beareyes', username: 'Bea', password: 'Secret12', areaCode: 'PH' }
  session.user = UserModel.fromJson((await UserRepository.userRegister(account)).data.data)
  vi.spyOn(KxToastWidget, 'showCustomToast').mockReturnValue()
  // `submit` resolves with `true` only if the bank page opens, so the navigation is stubbed to
  // succeed.
  vi.spyOn(navigator, 'to').mockResolvedValue(true as never)
  // Without a currency, the payment service would get no request and `submit` would resolve with
  // `false`.
  const kyc = await open(new WalletNewKycController('EUR'))
  const texts = {
    firstName: 'Bea',
    lastName: 'Reyes',
    birthDate: '11/05/1990',
    city: 'Cebu',
    postalCode: '6000',
    residentialAddress: '7 Rizal Street',
    mobile: '09175550123',
    email: 'bea@mail.com',
    idNumber: 'P1234567',
    idValidTimeStart: '01/01/2020',
    idValidTimeEnd: '01/01/2099',
  }
  for (const [key, text] of Object.entries(texts)) kyc.person[key as keyof typeof texts].text = text
  expect(await kyc.submit(() => {})).toBe(true)
  // Takes the number from each request that has one, in the order of sending. Both must have lost
  // the leading 0 of 09175550123.
  const numbers = sent.flatMap(({ body }) => /"(?:mobile|phoneNumber)":"(\d+)"/.exec(body ?? '')?.[1] ?? [])
  expect(numbers).toEqual(['9175550123', '9175550123'])
})
