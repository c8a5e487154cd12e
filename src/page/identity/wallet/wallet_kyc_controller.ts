import { WalletKycDataCache } from '@/api/identity/wallet_kyc_data_cache'
import { AccountPerson } from '../account/account_person'
import { LevelOneController } from './level_one_controller'

declare module '@/kernel/locator' {
  interface Controllers {
    WalletKycController: WalletKycController
  }
}

class WalletPerson extends AccountPerson {
  protected override readonly draft = new WalletKycDataCache()
}

/** Level 1 of the identity check before an order, with the rules of the account's form. */
export class WalletKycController extends LevelOneController {
  readonly person = this.part(new WalletPerson())
}
