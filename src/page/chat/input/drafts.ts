import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'

/** The unsent text that a player has typed in each room. The device stores these texts. */
export class Drafts {
  private readonly _key: string
  private readonly _texts: Record<string, string>

  /** `player` is the player's id; 0 for guests. */
  constructor(player = session.user.id) {
    this._key = sealed(`user_cache_${player}_chat_drafts`)
    this._texts = KxSharedPrefsUtil.getJson(this._key) ?? {}
  }

  of = (room: number) => this._texts[room] ?? ''

  keep(room: number, text: string) {
    if (text === this.of(room)) return
    if (text) this._texts[room] = text
    else delete this._texts[room]
    void KxSharedPrefsUtil.setJson(this._key, this._texts)
  }
}
