import nativeBridge from '@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'
import { expect, test, vi } from 'vitest'
import { keepLongIntegers } from './exact_answers'
import { HttpClient } from './http_client'

test("long integers survive Android's HTTP bridge, there and back", async () => {
  const asked = vi.fn()
  const answer = (call: { callbackId: string; options: { data: string } }) => {
    asked(call.options.data)
    const headers = { 'Content-Type': 'application/json; charset=utf-8' }
    const { callbackId } = call
    const message = { callbackId, pluginId: 'CapacitorHttp', methodName: 'request', success: true }
    const data = `{"status":200,"headers":${JSON.stringify(headers)},"url":"","data":{"code":0,"data":[1780000000000000123,"a \\"b\\""]}}`
    androidBridge!.onmessage({ data: `${JSON.stringify(message).slice(0, -1)},"data":${data}}` })
  }
  Object.assign(window, {
    androidBridge: { postMessage: (text: string) => answer(JSON.parse(text)) },
    CapacitorHttpAndroidInterface: { isEnabled: () => true },
  })
  for (const line of ['log', 'time', 'timeEnd'] as const) vi.spyOn(console, line).mockReturnValue()
  // As the package runs it before the app.
  new Function(nativeBridge)()
  keepLongIntegers()

  const { data } = await HttpClient._singleton.post('/api/web/x', { data: { id: 1780000000000000123n } })
  expect(asked).toHaveBeenCalledWith('{"id":1780000000000000123}')
  expect(data.data).toEqual([1780000000000000123n, 'a "b"'])
})
