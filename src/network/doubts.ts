import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { session } from '@/session/session'

/**
 * An order that went out, and of which nobody knows yet how it ended. Times are the phone's.
 *
 * |                            | `first` | `told` | it is looked for                        |
 * | -------------------------- | ------- | ------ | --------------------------------------- |
 * | on its way, or asked after | -       | -      | until its end is known, for a day       |
 * | sent once more since       | set     | -      | the same, from `first` on               |
 * | the player reads: failed   | maybe   | set    | if he tries again within half an hour   |
 */
export interface Doubt {
  sent: number
  first?: number
  told?: number
  /** So long after the sending it may still show. */
  wait?: number
  /** The server has said yes; only its record has yet to show. */
  isAnswered?: boolean
  /** The keys of what was there before; `null` when nobody could tell, and then only times tell. */
  known: string[] | null
  /** What a later run of the app has to know of it. */
  about?: object
}

/** So long after the player was told, the same wish is a new order. */
const FRESH = 30 * 60_000
/** However long the line is away, up to a day, the player hears how it ended. */
const LONGEST = 24 * 60 * 60_000

/** More than anybody orders in a day. */
const TAKEN = 200
/** "withdraw", "tip": records of another kind may have the same numbers. */
export const kindOf = (wish: string) => wish.split(' ', 1)[0]!
const nameOf = (wish: string, key: string) => `${kindOf(wish)} ${key}`

const isAlive = ({ sent, told }: Doubt) => (told ? Date.now() - told < FRESH : Date.now() - sent < LONGEST)

/** A player's doubts, by what was wanted. The device keeps them, sealed. */
export class Doubts {
  private readonly _key = sealed(`orders_${session.user.id}`)
  private readonly _takenKey = sealed(`orders_taken_${session.user.id}`)

  private _all(): Record<string, Doubt> {
    const all = KxSharedPrefsUtil.getJson<Record<string, Doubt>>(this._key) ?? {}
    return Object.fromEntries(Object.entries(all).filter(([, doubt]) => isAlive(doubt)))
  }

  of = (wish: string): Doubt | undefined => {
    const doubt = this._all()[wish]
    return doubt?.isAnswered ? undefined : doubt
  }

  keep = (wish: string, doubt?: Doubt) =>
    KxSharedPrefsUtil.setJson(this._key, { ...this._all(), [wish]: doubt })

  /** `only`: unless an equal order has taken its place. */
  settle = (wish: string, only?: Doubt) => {
    if (!only || this._all()[wish]?.sent === only.sent) void this.keep(wish)
  }

  keepTold = (wish: string, doubt: Doubt) =>
    void this.keep(wish, { ...(this.of(wish) ?? doubt), told: Date.now() })

  /** Those of whose end the player has not been told, or that have yet to find their record. */
  get untold() {
    return Object.entries(this._all()).filter(([, { told }]) => !told)
  }

  /** What the open ones are about. */
  get subjects(): object[] {
    return Object.values(this._all()).flatMap(({ about }) => about ?? [])
  }

  // What has answered one of his orders can't stand for another one

  private get _taken() {
    return KxSharedPrefsUtil.getJson<string[]>(this._takenKey) ?? []
  }

  isTaken = (wish: string, key: string) => this._taken.includes(nameOf(wish, key))

  take = (wish: string, key: string) => {
    if (this.isTaken(wish, key)) return
    void KxSharedPrefsUtil.setJson(this._takenKey, [nameOf(wish, key), ...this._taken].slice(0, TAKEN))
  }
}
