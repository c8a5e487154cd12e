import { isSince } from '@/kernel/server_time'
import { whileHere, whileOnTop } from '@/session/session'
import { type Doubt, Doubts, kindOf } from './doubts'
import { NetworkErrorType } from './response'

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
  /** `false` where the record may be that of another order, by another way or account, say. */
  fits?: boolean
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
  /**
   * The keys of what was there before, where the caller can tell. "byTime" spares the question beforehand, for what does
   * no harm should an equal one of some seconds ago pass for it.
   */
  known?: unknown[] | 'byTime'
  /** Hears which trace is its own, as soon as that shows. */
  claimed?: (key: string) => unknown
}

/** So long after the sending, a slow server may still book an order, though the line was cut or a gateway gave up. */
export const AT_WORK = 90_000
const PATIENCE = 5000
const PAUSE = 1000

/** Orders that have gone out, while nobody knows what they have left. */
const out = new Set<Traces<unknown>>()

/**
 * What one order has left on the server, told from all that looks like it: what has answered one order can't stand for
 * another one, whatever its way, also after a restart.
 */
export class Traces<T> {
  readonly doubts = new Doubts()
  /** The player has. */
  readonly hasLeft = whileHere()
  readonly isStillHere = whileOnTop()
  private _doubt?: Doubt
  private _isWaiting = false

  constructor(private readonly _order: Traceable<T>) {}

  /** What is there before it goes out; `null` if that can't be told, and then it goes out all the same. */
  async before(): Promise<Trace<T>[] | null> {
    const { known, look } = this._order
    if (known === 'byTime') return null
    if (known) return known.map((key) => ({ key, time: 0 }) as Trace<T>)
    const late = new Promise<null>((done) => setTimeout(done, PATIENCE, null))
    // One failed question is asked again.
    const traces = look()
      .catch(() => look())
      .catch(() => null)
    return Promise.race([traces, late])
  }

  /** It goes out, or has done so in an earlier run of the app. */
  begin(doubt: Doubt, isWaiting = false) {
    Object.assign(this, { _doubt: doubt, _isWaiting: isWaiting })
    out.add(this)
  }

  /** Its answer has come, or won't. */
  stopWaiting() {
    this._isWaiting = false
  }

  /** Nothing of it will show any more, or others ask after it. */
  end() {
    out.delete(this)
  }

  /**
   * What the server has of it since it first went out. `undefined`: nothing; `null`: it won't tell. Fails while it may
   * be that of an order which still waits for its answer.
   */
  async find(doubt: Doubt) {
    const traces = await this._order.look()
    const isRival = (one: Traces<unknown>) => one._kind === this._kind && one._doubt!.sent !== doubt.sent
    const theirs = (await Promise.all([...out].filter(isRival).map((one) => one._wanted()))).flat()
    const isBetter = (trace: OldTrace) =>
      theirs.some(({ key, fits }) => key === String(trace.key) && fits !== false && trace.fits === false)
    const own = traces?.find((trace) => this.isNew(doubt)(trace) && !isBetter(trace))
    const mayBeTheirs = theirs.some(
      ({ key, fits, isWaiting }) => isWaiting && key === String(own?.key) && fits === own?.fits,
    )
    if (mayBeTheirs) throw NetworkErrorType.networkError.toException()
    return traces && own
  }

  private get _kind() {
    return kindOf(this._order.wish)
  }

  /** What may be its own. One that has been answered takes it at once. */
  private async _wanted() {
    const doubt = this._doubt!
    const traces = this.hasLeft() ? null : await this._order.look().catch(() => null)
    const wanted = traces?.filter(this.isNew(doubt)) ?? []
    if (!doubt.isAnswered)
      return wanted.map(({ key, fits }) => ({ key: String(key), fits, isWaiting: this._isWaiting }))
    // The first one since is its own, unless it was sent again: then that may be another one's.
    if (!doubt.first) wanted.reverse()
    const own = wanted.find(({ fits }) => fits !== false) ?? wanted[0]
    if (own && out.has(this)) this.settle(own)
    return []
  }

  isNew =
    ({ sent, first = sent, known }: Doubt) =>
    ({ key, time }: OldTrace) =>
      !this.isTaken(key) && (known ? !known.includes(String(key)) : time === 'own' || isSince(time, first))

  isTaken = (key: unknown) => this.doubts.isTaken(this._order.wish, String(key))

  /** Its end is known, and this is what it has left. Who has left meanwhile hears of it when he is back. */
  settle({ key, time }: Pick<OldTrace, 'key'> & Partial<OldTrace>) {
    const { wish, about, claimed } = this._order
    this.end()
    if (this.hasLeft() && about) return
    if (time !== 'own' && key !== '') this.doubts.take(wish, String(key))
    this.doubts.settle(wish, this._doubt)
    claimed?.(String(key))
  }

  /** It has been answered, and the answer names no record: the next one that shows is its own. */
  async answered() {
    const { wish, about, known } = this._order
    if (this.hasLeft() && about) return this.end()
    const doubt = Object.assign(this._doubt!, { isAnswered: true })
    const isGiven = Array.isArray(known)
    if (about && !isGiven) void this.doubts.keep(wish, doubt)
    else this.doubts.settle(wish, doubt)
    if (isGiven) return this.end()
    for (let rest = PAUSE; out.has(this) && rest < AT_WORK; rest *= 2) {
      // Records show in the order of their booking: an older order takes its own first.
      const isOlder = ({ _kind, _doubt }: Traces<unknown>) =>
        _kind === this._kind && _doubt!.isAnswered && _doubt!.sent < doubt.sent
      for (const one of [...out].filter(isOlder)) await one._wanted()
      await this._wanted()
      if (out.has(this)) await new Promise((done) => setTimeout(done, rest))
    }
    this.end()
    if (!this.hasLeft()) this.doubts.settle(wish, doubt)
  }

  /** Whether a yes may be about an equal order of a moment ago: then nothing has moved. */
  mayBeOlder(before: OldTrace[] | null) {
    const isRecent = ({ time }: OldTrace) => time !== 'own' && isSince(time, Date.now() - AT_WORK)
    const isEqual = (one: Traces<unknown>) => one !== this && one._order.wish === this._order.wish
    return [...out].some(isEqual) || !!before?.some(isRecent)
  }
}
