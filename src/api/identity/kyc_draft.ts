import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'
import { KycLevelBean } from './kyc_beans'

/**
 * Entries of an identity form that the player hasn't submitted yet. The device stores them encrypted until logout.
 */
export class KycDraft {
  /**
   * The id of the player whom the draft belongs to. Once another player has logged in, the draft can't be changed.
   */
  protected readonly player = session.user.id
  protected readonly key: string = 'KYC'

  protected decode(json: unknown) {
    return KycLevelBean.fromJson(json)
  }
  protected encode(draft: KycLevelBean): unknown {
    return draft
  }

  read(): KycLevelBean {
    return KxSharedPrefsUtil.getJson(this.key, (json) => this.decode(json)) ?? this.decode({})
  }

  /** Overwrites the given fields and keeps the others. */
  write(changes: Partial<KycLevelBean>) {
    if (this.player !== session.user.id) return
    const draft = Object.assign(this.read(), changes)
    void KxSharedPrefsUtil.setJson(sealed(this.key), this.encode(draft))
  }

  clear() {
    if (this.player === session.user.id) void KxSharedPrefsUtil.remove(this.key)
  }
}
