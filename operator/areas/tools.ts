import { serve } from '../core'
import { dropClients, push } from '../push'

// Requests for tests and measurements, which are not part of the operator's API.
serve({
  /** Pushes `{ type, payload }` to every phone: once, or `times` times within `within` milliseconds. */
  'POST /operator/push': async ({ body: { type, payload = null, times = 1, within = 0 } }) => {
    const start = Date.now()
    for (let sent = 0; sent < times;) {
      const due = within ? Math.min(times, Math.ceil(((Date.now() - start) / within) * times)) : times
      for (; sent < due; sent++) push(type, payload)
      if (sent < times) await new Promise((done) => setTimeout(done, 4))
    }
  },
  'POST /operator/drop_lines': dropClients,
  /** Returns the headers of the request and the size of its body. */
  'POST /operator/heard': ({ headers, raw }) => ({ headers, size: raw.length }),
  'POST /operator/silence': () => new Promise(() => {}),
})
