import { mayHoldLongIntegers, readJson, writeJson } from '@/kernel/json'

interface Message {
  pluginId?: string
  methodName?: string
  data?: { data: unknown }
}

declare global {
  /** Receives the messages that native Android code sends to the page. */
  var androidBridge: { onmessage: (event: { data: string }) => void } | undefined
}

/**
 * Keeps long integers exact on Android. There the native bridge parses each JSON response, which rounds integers above
 * 2^53. This passes such a response on as text, so that the app can parse it exactly.
 */
export function keepLongIntegers() {
  const bridge = globalThis.androidBridge
  const receive = bridge?.onmessage
  if (bridge && receive) bridge.onmessage = ({ data }) => receive({ data: exact(data) })
}

function exact(text: string) {
  if (!text.includes('"CapacitorHttp"') || !mayHoldLongIntegers(text)) return text
  const message = readJson(text) as Message
  const answer = message.methodName === 'request' ? message.data : null
  if (typeof answer?.data !== 'object') return text
  answer.data = writeJson(answer.data)
  return writeJson(message)
}
