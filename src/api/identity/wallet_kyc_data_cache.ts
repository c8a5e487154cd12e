import { session } from '@/session/session'
import { AccountKycDataCache } from './account_kyc_data_cache'
import type { KycLevelBean } from './kyc_beans'
import { WalletKycDraft } from './kyc_drafts'

/**
 * The draft of the wallet's older identity form, one per user name. In the stored draft, the residential address is
 * called `address`.
 */
export class WalletKycDataCache extends AccountKycDataCache {
  protected override readonly key = `walletKYCData${session.user.username}`

  protected override decode(json: unknown) {
    const { address } = WalletKycDraft.fromJson(json)
    return super.decode({ ...(json as object), residentialAddress: address })
  }
  protected override encode(draft: KycLevelBean) {
    return WalletKycDraft.fromJson(super.encode(draft))
  }
}
