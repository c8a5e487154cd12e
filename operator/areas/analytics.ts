import { Refusal, serve } from '../core'

const events: Record<string, unknown>[] = []

serve({
  'POST /dcPlatformPre/eventData/reportEvent': ({ raw }) => {
    const packed = /name="file"\r\n\r\n([A-Za-z\d+/=]+)\r\n/.exec(raw.toString())?.[1]
    if (!packed) throw new Refusal(500, 'There is no event')
    events.push(JSON.parse(Buffer.from(packed, 'base64').toString()))
    if (events.length > 500) events.shift()
  },
  /** The events that the app has reported, the newest last. */
  'GET /operator/events': () => events,
})
