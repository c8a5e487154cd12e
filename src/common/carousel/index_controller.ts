export interface Command {
  /** 1 and -1 go one page on or back; 0 goes to the item at `index`. */
  event: 0 | 1 | -1
  index: number
  animation: boolean
}

/** Moves a carousel. Each command completes when its movement ends, also when a newer one cuts it short. */
export class IndexController {
  private _run: ((command: Command) => Promise<void>) | null = null

  /** The view that obeys; the newest one counts. */
  attach(run: (command: Command) => Promise<void>) {
    this._run = run
    return () => {
      if (this._run === run) this._run = null
    }
  }

  next = () => this._send({ event: 1, index: 0, animation: true })
  previous = () => this._send({ event: -1, index: 0, animation: true })
  move = (index: number, { animation = true } = {}) => this._send({ event: 0, index, animation })

  private async _send(command: Command) {
    await this._run?.(command)
  }
}

export class SwiperController extends IndexController {}
