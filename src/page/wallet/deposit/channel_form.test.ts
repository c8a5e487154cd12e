/*
 * Checks how `ChannelForm` derives the bank code from the bank's name.
 */
import { expect, test } from 'vitest'
import { RechargeBankVOS, WalletDynamicStateBean } from '@/api/wallet/deposit_bean'
import { ChannelForm } from './channel_form'

test('a bank goes with its code: "0" without one, and none for a bank that is not listed', () => {
  const form = new ChannelForm()
  const rechargeBankVOS = [
    new RechargeBankVOS({ bankName: 'BDO', bankCode: 'bdo' }),
    new RechargeBankVOS({ bankName: 'Landbank' }),
  ]
  form.fill(new WalletDynamicStateBean({ type: 'bankName,bankCode', rechargeBankVOS }))
  // `further` is worked out anew on each read, so setting the text is enough. "Closed bank" stands
  // for a remembered name that the list no longer has.
  const codeOf = (bank: string) => {
    form.bankController.text = bank
    return form.further.bankCode
  }
  expect(['BDO', 'Landbank', 'Closed bank'].map(codeOf)).toEqual(['bdo', '0', ''])
})
