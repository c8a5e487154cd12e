let worker: Worker | undefined

function startWorker() {
  const started = new Worker(new URL('./push_line.worker.ts', import.meta.url), { type: 'module' })
  // The worker's script could not be loaded; the next connection tries again.
  started.onerror = () => (worker = undefined)
  return started
}

/**
 * A web socket that runs in a worker. The worker passes the received messages on in one batch per screen frame, so that a
 * burst of messages doesn't keep the page from drawing.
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
