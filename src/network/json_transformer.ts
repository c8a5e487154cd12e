import { mayHoldLongIntegers, readJson } from '@/kernel/json'

const LARGE = 100_000

function readAside(text: string) {
  return new Promise<unknown>((done, fail) => {
    const worker = new Worker(new URL('./json.worker.ts', import.meta.url), { type: 'module' })
    worker.onmessage = ({ data }) => {
      worker.terminate()
      done(data)
    }
    worker.onerror = (event) => {
      event.preventDefault()
      worker.terminate()
      fail(event)
    }
    worker.postMessage(text)
  })
}

export class JsonTransformer {
  /**
   * Reads an answer. Only a large one that may hold long integers would hold up the page: its exact reading goes
   * to a worker. For all others the way there and back takes longer than the reading.
   */
  static async decode(text: string): Promise<unknown> {
    if (text.length < LARGE || !mayHoldLongIntegers(text)) return readJson(text)
    try {
      return await readAside(text)
    } catch {
      return readJson(text)
    }
  }
}
