import { isNative } from './native'
import { preferencesStore } from './stores'

export interface DeviceInfo {
  id: string
  model: string
  release: string
}

/** Browsers have no device id, so a random one is made at the first start and stored. */
async function browserId() {
  const stored = (await preferencesStore.all()).get('device')
  if (stored) return JSON.parse(stored) as string
  const id = crypto.getRandomValues(new BigUint64Array(1))[0]!.toString(16).padStart(16, '0')
  await preferencesStore.set('device', JSON.stringify(id))
  return id
}

/** Reads the device's data. Values that can't be read are empty. */
export async function deviceInfo(): Promise<DeviceInfo> {
  const part = async (read: () => Promise<string> | string) => {
    try {
      return await read()
    } catch {
      return ''
    }
  }
  if (!isNative) {
    const agent = navigator.userAgent
    return {
      id: await part(browserId),
      model: /; ([^;)]+)\) AppleWebKit/.exec(agent)?.[1] ?? 'Browser',
      release: /(?:Android|Chrome)[ /]([\d.]+)/.exec(agent)?.[1] ?? '',
    }
  }
  const { Device } = await import('@capacitor/device')
  const info = await Device.getInfo().catch(() => null)
  return {
    id: await part(async () => (await Device.getId()).identifier),
    model: info?.model ?? '',
    release: info?.osVersion ?? '',
  }
}

/** Calls `changed` when the player changes the device's language while the app is open. */
export const onDeviceLocale = (changed: () => void) =>
  globalThis.addEventListener?.('languagechange', changed)

/** The language and country that the device is set to, such as "en" and "PH". */
export async function deviceLocale(): Promise<{ language: string; country: string }> {
  let tag = navigator.language
  if (isNative) {
    const { Device } = await import('@capacitor/device')
    tag = await Device.getLanguageTag().then(
      ({ value }) => value,
      () => tag,
    )
  }
  const [language = '', ...rest] = tag.split(/[-_]/)
  return {
    language: language.toLowerCase(),
    country: rest.find((part) => /^[A-Za-z]{2}$/.test(part))?.toUpperCase() ?? '',
  }
}
