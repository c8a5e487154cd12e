import { mayHoldLongIntegers, readJson, writeJson } from '@/kernel/json'

interface Message {
  pluginId?: string
  methodName?: string
  data?: { data: unknown }
}

declare global {
  /** Where Android's side of the app answers. */
  var androidBridge: { onmessage: (event: { data: string }) => void } | undefined
}

/**
 * On Android an answer comes over the bridge as an object, whatever type is asked for, and the bridge rounds its long
 * integers. Here such an answer is read exactly and handed over as the text that it was.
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
