import { readJson, writeJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { KycLevelBean } from './kyc_beans'

const KEY = 'KYC'

/** What a player has entered into the newer forms and not handed in. The device keeps it sealed, until the logout. */
export class KycDraft {
  /** A page may close after another player has come. */
  private readonly _player = session.user.id

  read(): KycLevelBean {
    try {
      return KycLevelBean.fromJson(readJson(KxSharedPrefsUtil.getString(KEY) || '{}'))
    } catch {
      return new KycLevelBean()
    }
  }

  /** Replaces what is given, and leaves the rest. */
  write(changes: Partial<KycLevelBean>) {
    if (this._player !== session.user.id) return
    const draft = Object.assign(this.read(), changes)
    void KxSharedPrefsUtil.setString(KEY, writeJson(draft))
  }

  clear() {
    if (this._player === session.user.id) void KxSharedPrefsUtil.remove(KEY)
  }
}
