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

/** The form for personal data before a withdrawal. Its rules are those of the form on the account page. */
export class WalletKycController extends LevelOneController {
  readonly person = this.part(new WalletPerson())
}
