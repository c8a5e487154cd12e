import { expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { ViewState } from '@/common/status/view_state'
import { closeController, startController } from '@/kernel/controller'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { WalletKycController } from './wallet_kyc_controller'

vi.mock('@/platform/connectivity', () => ({ onConnections: () => () => {} }))
useOperator()

async function open() {
  const kyc = new WalletKycController()
  startController(kyc)
  await vi.waitFor(() => expect(kyc.viewState).toBe(ViewState.idle))
  return kyc
}

test('the older form comes back as it was left, by the names that it was always kept under', async () => {
  const account = { accountName: 'anareyes', username: 'Ana', password: 'Secret12', areaCode: 'PH' }
  session.user = UserModel.fromJson((await UserRepository.userRegister(account)).data.data)
  const { person } = await open()
  const texts = {
    firstName: 'Ana',
    birthDate: '11/05/1990',
    residentialAddress: '7 Rizal Street',
    mobile: '9171234567',
    idValidTimeEnd: '01/01/2099',
  }
  for (const [key, text] of Object.entries(texts)) person[key as keyof typeof texts].text = text
  closeController(person)
  expect(JSON.parse(KxSharedPrefsUtil.getString('walletKYCDataAna')!)).toMatchObject({
    ...{ firstName: 'Ana', day: '05', month: '11', year: '1990', endTime: '2099-01-01' },
    ...{ address: '7 Rizal Street', phone: '9171234567', isPhoneBind: false, level1AuditStatus: -1 },
  })

  const again = (await open()).person
  for (const [key, text] of Object.entries(texts))
    expect([key, again[key as keyof typeof texts].text]).toEqual([key, text])
})
