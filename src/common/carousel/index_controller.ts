export interface Command {
  /** 1 moves to the next page, -1 to the previous one, and 0 to the item at `index`. */
  event: 0 | 1 | -1
  index: number
  animation: boolean
}

/** Moves a carousel. Each method resolves when its movement has ended, or was interrupted by a newer one. */
export class IndexController {
  private _run: ((command: Command) => Promise<void>) | null = null

  /** Connects a carousel, which then gets all commands. The returned function disconnects it. */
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
