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
   * Parses a response. A large one with long integers is parsed in a worker, because exact parsing is slow and would
   * block the page. For all others, passing the text to a worker takes longer than parsing it here.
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
