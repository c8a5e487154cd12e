import { shared } from '@/kernel/requests'
import { isSince } from '@/kernel/server_time'
import { whileHere } from '@/session/session'
import { type Doubt, Doubts, kindOf } from './doubts'

/** Something on the server that an order of this kind may have left there. */
export interface Trace<T> {
  /** Its number, or whatever tells it from others of its kind. */
  key: unknown
  /**
   * When the server booked it. If the look before the sending has failed, nothing else tells it from older ones. "own"
   * where it can only be this order's, as with a prize that has an id.
   */
  time: number | 'own'
  result: T
  /** How the player knows it, where the record tells more than the order. */
  name?: string
}
export type OldTrace = Omit<Trace<unknown>, 'result'>

/** For orders that only change a state, such as ignoring a player: if it is as wanted, the order has worked. */
export const traceIf = (isThere: boolean): Trace<undefined>[] =>
  isThere ? [{ key: '', time: 'own', result: undefined }] : []

export interface Traceable<T> {
  /** What is wanted, in words that are the same however often it is tapped. The first one tells the kind of its traces. */
  wish: string
  /** What a later run of the app has to know of it; of money, for `follow`, how to look for it. */
  about?: object
  /**
   * All that looks like it on the server, the newest first; `place` sorts out what was there before. `null` when the
   * server won't tell, as when it wants a puzzle solved before a login: then the player is sent to see for himself.
   */
  look: () => Promise<Trace<T>[] | null>
  /** The keys of what was there before, where the caller can tell. */
  known?: unknown[]
  /** Hears which trace is its own, as soon as that shows. */
  claimed?: (key: string) => unknown
}

/** So long after the sending, a slow server may still book an order, though the line was cut or a gateway gave up. */
export const AT_WORK = 60_000
const PATIENCE = 5000
const PAUSE = 2000

/** Orders that the server has said yes to, and whose records have yet to show. */
const unclaimed = new Set<{ wish: string; find: () => Promise<unknown> }>()

/**
 * What one order has left on the server, told from all that looks like it: what has answered one order can't stand for
 * another one, whatever its way, also after a restart.
 */
export class Traces<T> {
  readonly doubts = new Doubts()
  /** The player has. */
  readonly hasLeft = whileHere()

  constructor(private readonly _order: Traceable<T>) {}

  /** What is there before it goes out; `null` if that can't be told, and then it goes out all the same. */
  async before(): Promise<OldTrace[] | null> {
    const { known, look } = this._order
    if (known) return known.map((key) => ({ key, time: 0 }))
    const late = new Promise<null>((done) => setTimeout(done, PATIENCE, null))
    // One failed question is asked again.
    const traces = look()
      .catch(() => look())
      .catch(() => null)
    return Promise.race([traces, late])
  }

  /** What the server has of it since it first went out. `undefined`: nothing; `null`: it won't tell. */
  async find(doubt: Doubt) {
    const traces = await this._order.look()
    const rivals = [...unclaimed].filter(({ wish }) => kindOf(wish) === kindOf(this._order.wish))
    await Promise.all(rivals.map(({ find }) => find().catch(() => {})))
    return traces && traces.find(this._isNew(doubt))
  }

  private _isNew =
    ({ sent, first = sent, known }: Doubt) =>
    ({ key, time }: OldTrace) =>
      !this.isTaken(key) && (known ? !known.includes(String(key)) : time === 'own' || isSince(time, first))

  isTaken = (key: unknown) => this.doubts.isTaken(this._order.wish, String(key))

  /** Its end is known, and this is what it has left. Who has left meanwhile hears of it when he is back. */
  settle(own?: Pick<OldTrace, 'key'> & Partial<OldTrace>) {
    const { wish, about } = this._order
    if (this.hasLeft() && about) return
    if (own) this._claim(own)
    this.doubts.settle(wish)
  }

  private _claim({ key, time }: Pick<OldTrace, 'key'> & Partial<OldTrace>) {
    if (time !== 'own' && key !== '') this.doubts.take(this._order.wish, String(key))
    this._order.claimed?.(String(key))
  }

  /** For an order whose answer has named no record: the next one that shows is its own. */
  async claimNext(doubt: Doubt) {
    const { wish, look } = this._order
    const find = async () => {
      const own = this.hasLeft() ? null : (await look())?.find(this._isNew(doubt))
      if (own && unclaimed.delete(one)) this._claim(own)
    }
    const one = { wish, find: shared(find) }
    unclaimed.add(one)
    for (let rest = PAUSE; unclaimed.has(one); rest *= 2) {
      await new Promise((done) => setTimeout(done, rest))
      await one.find().catch(() => {})
      if (this.hasLeft() || rest > AT_WORK) unclaimed.delete(one)
    }
  }

  /** Whether a yes may be about an equal order of a moment ago: then nothing has moved. */
  mayBeOlder(before: OldTrace[] | null) {
    const isRecent = ({ time }: OldTrace) => time !== 'own' && isSince(time, Date.now() - AT_WORK)
    return [...unclaimed].some(({ wish }) => wish === this._order.wish) || !!before?.some(isRecent)
  }
}
