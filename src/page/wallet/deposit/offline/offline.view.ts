import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { ReportEvent } from '@/api/report/report_event'
import { BankAccountList, ChannelListBean, WalletFaitSelBean } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import Layers from '@/kernel/layers.vue'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { WalletController } from '../../wallet_controller'
import { WalletPages } from '../../wallet_pages'
import DeoositOfflinePage from './deoosit_offline_page.vue'

test('a transfer is reported once, and the next report begins anew', async () => {
  vi.spyOn(ReportEvent, 'submit').mockResolvedValue()
  vi.spyOn(WalletRepository, 'deposits').mockResolvedValue({ records: [] } as never)
  let answer = () => {}
  const recharge = vi
    .spyOn(WalletRepository, 'recharge')
    .mockReturnValue(new Promise((done) => (answer = () => done(null))))
  locator.put('WalletController', () => new WalletController())
  const { fiat } = locator.put('WalletPages', () => new WalletPages()).deposit.state
  const account = new BankAccountList({ bankName: 'BDO', bankCard: '0027 4183', username: 'Kelvo' })
  const channel = new ChannelListBean({ id: 7, isOnline: false, bankAccountList: [account] })
  fiat.fiatDepositList = [new WalletFaitSelBean({ network: 'BANK', list: [channel] })]

  await render(Layers)
  const { layer } = navigator.to(DeoositOfflinePage, { channel })
  const submit = page.getByRole('button', { name: 'Submit Order' })
  await submit.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('This field cannot be empty')
  await page.getByLabelText('BDO Tracking No').fill('UTR 123')
  await page.getByLabelText('Real Name').fill('Mara Santos')
  const element = submit.element() as HTMLElement
  element.click()
  element.click()
  await expect.element(submit).toHaveAttribute('aria-busy', 'true')
  expect(recharge.mock.calls).toMatchObject([
    [
      {
        payConfigId: 7,
        rechargeType: 2,
        utr: 'UTR123',
        realityName: 'Mara Santos',
        bankAccount: '0027 4183',
      },
    ],
  ])

  answer()
  await vi.waitFor(() => expect(navigator.layers).not.toContain(layer))
  await vi.waitFor(() =>
    expect([fiat.offlineUtrController.text, fiat.offlineRealNameController.text]).toEqual(['', '']),
  )
})
