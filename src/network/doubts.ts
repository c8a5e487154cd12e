import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'

/** An order that went out, and of which nobody knows yet how it ended. */
export interface Doubt {
  /** By the phone's clock. */
  sent: number
  /** When it went out for the first time, if that was before. */
  first?: number
  /** The keys of what was there before; `null` when nobody could tell. */
  known: string[] | null
  /** When the player was told that it failed. It may still arrive: should he try again soon, it is looked for first. */
  told?: number
  /** What a later run of the app has to know of it. */
  about?: object
}

/** So long after the player was told, the same wish is a new order. */
const FRESH = 30 * 60_000
/** However long the line is away, up to a day, the player hears how it ended. */
const LONGEST = 24 * 60 * 60_000

const isAlive = ({ sent, told }: Doubt) => (told ? Date.now() - told < FRESH : Date.now() - sent < LONGEST)

/** A player's doubts, by what was wanted. The device keeps them, sealed. */
export class Doubts {
  private readonly _key = `orders_${session.user.id}`

  private _all(): Record<string, Doubt> {
    const all = KxSharedPrefsUtil.getJson<Record<string, Doubt>>(this._key) ?? {}
    return Object.fromEntries(Object.entries(all).filter(([, doubt]) => isAlive(doubt)))
  }

  of = (wish: string): Doubt | undefined => this._all()[wish]

  keep = (wish: string, doubt?: Doubt) =>
    KxSharedPrefsUtil.setJson(this._key, { ...this._all(), [wish]: doubt })

  settle = (wish: string) => void this.keep(wish)

  keepTold = (wish: string, doubt: Doubt) =>
    void this.keep(wish, { ...(this.of(wish) ?? doubt), told: Date.now() })

  /** Those of whose end the player has not been told. */
  get untold() {
    return Object.entries(this._all()).filter(([, { told }]) => !told)
  }

  /** What the open ones are about. */
  get subjects(): object[] {
    return Object.values(this._all()).flatMap(({ about }) => about ?? [])
  }

  get isEmpty() {
    return !Object.keys(this._all()).length
  }

  /** What another order has brought must not pass for any of these. */
  exclude(key: unknown) {
    const all = Object.entries(this._all()).map(([wish, doubt]): [string, Doubt] => [
      wish,
      { ...doubt, known: doubt.known && [...doubt.known, String(key)] },
    ])
    void KxSharedPrefsUtil.setJson(this._key, Object.fromEntries(all))
  }
}
