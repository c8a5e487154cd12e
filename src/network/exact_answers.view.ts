import nativeBridge from '@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'
import { expect, test } from 'vitest'
import { keepLongIntegers } from './exact_answers'

test("long integers survive Android's bridge", async () => {
  const text = '{"code":0,"data":[1780000000000000123,"a \\"b\\""]}'
  const answer = ({ callbackId }: { callbackId: string }) => {
    const message = { callbackId, pluginId: 'CapacitorHttp', methodName: 'request', success: true }
    const data = `{"status":200,"data":${text}}`
    // Joins the data on as raw text, because 1780000000000000123 as a JavaScript number would
    // already be rounded.
    androidBridge!.onmessage({ data: `${JSON.stringify(message).slice(0, -1)},"data":${data}}` })
  }
  Object.assign(window, { androidBridge: { postMessage: (call: string) => answer(JSON.parse(call)) } })
  // Runs Capacitor's bridge script first, as the Android app does before it starts the page's code.
  new Function(nativeBridge)()
  // Must follow the bridge script: without an `onmessage` to wrap, it changes nothing.
  keepLongIntegers()

  const { nativePromise } = (window as unknown as { Capacitor: PluginBridge }).Capacitor
  expect(await nativePromise('CapacitorHttp', 'request', {})).toEqual({ status: 200, data: text })
})

interface PluginBridge {
  nativePromise(plugin: string, method: string, options: object): Promise<unknown>
}
