import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'
import { KycLevelBean } from './kyc_beans'

/** What a player has entered into the newer forms and not handed in. The device keeps it sealed, until the logout. */
export class KycDraft {
  /** A page may close after another player has come. */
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

  /** Replaces what is given, and leaves the rest. */
  write(changes: Partial<KycLevelBean>) {
    if (this.player !== session.user.id) return
    const draft = Object.assign(this.read(), changes)
    void KxSharedPrefsUtil.setJson(sealed(this.key), this.encode(draft))
  }

  clear() {
    if (this.player === session.user.id) void KxSharedPrefsUtil.remove(this.key)
  }
}
