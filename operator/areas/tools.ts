import { serve } from '../core'
import { dropLines, push } from '../push'

// What tests and people at a desk ask of the operator beyond its API.
serve({
  /** Pushes `{ type, payload }` to every phone, or `times` of them spread over `within` milliseconds. */
  'POST /operator/push': async ({ body: { type, payload = null, times = 1, within = 0 } }) => {
    const start = Date.now()
    for (let sent = 0; sent < times;) {
      const due = within ? Math.min(times, Math.ceil(((Date.now() - start) / within) * times)) : times
      for (; sent < due; sent++) push(type, payload)
      if (sent < times) await new Promise((done) => setTimeout(done, 4))
    }
  },
  'POST /operator/drop_lines': dropLines,
  /** Tells what has arrived. */
  'POST /operator/heard': ({ headers, raw }) => ({ headers, size: raw.length }),
  'POST /operator/silence': () => new Promise(() => {}),
})
