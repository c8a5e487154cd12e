import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'

/** A gift that went out, and of which nobody knows yet whether it has arrived. */
export interface Doubt {
  /** By the phone's clock. */
  sent: number
  /** The orders of the same gift that were there before. */
  known: (string | null)[]
}

/** Who gives the same later means another gift. */
const FRESH = 30 * 60_000

/** A player's doubts, by what the gift is. The device keeps them, for a phone that hangs gets restarted. */
export class Doubts {
  private readonly _key = `user_cache_${session.user.id}_gift_doubts`

  private _all(): Record<string, Doubt> {
    const all = JSON.parse(KxSharedPrefsUtil.getString(this._key) ?? '{}') as Record<string, Doubt>
    return Object.fromEntries(Object.entries(all).filter(([, { sent }]) => Date.now() - sent < FRESH))
  }

  of = (gift: string): Doubt | undefined => this._all()[gift]

  /** Without a doubt the gift is settled. */
  set(gift: string, doubt?: Doubt) {
    void KxSharedPrefsUtil.setString(this._key, JSON.stringify({ ...this._all(), [gift]: doubt }))
  }
}
