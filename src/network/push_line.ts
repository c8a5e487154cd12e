let worker: Worker | undefined

function startWorker() {
  const started = new Worker(new URL('./push_line.worker.ts', import.meta.url), { type: 'module' })
  // Its script did not arrive: the next line tries again.
  started.onerror = () => (worker = undefined)
  return started
}

/**
 * A web socket in a worker, which hands over what has come once a frame: on the page each message would be an event
 * of its own, and a burst of them leaves no time to draw.
 */
export class PushLine {
  state: 'connecting' | 'open' | 'closed' = 'connecting'
  onopen = () => {}
  onclose = () => {}
  onframes = (_frames: string[]) => {}

  private readonly _port: MessagePort

  constructor(address: string) {
    const { port1, port2 } = new MessageChannel()
    this._port = port1
    worker ??= startWorker()
    worker.postMessage(address, [port2])
    port1.onmessage = ({ data }: MessageEvent<'open' | 'closed' | string[]>) => {
      if (typeof data !== 'string') return this.onframes(data)
      this.state = data
      if (data === 'open') return this.onopen()
      port1.close()
      this.onclose()
    }
  }

  send(frame: string) {
    this._port.postMessage(frame)
  }

  close() {
    this._port.postMessage(null)
  }
}
