import { registerPlugin } from '@capacitor/core'
import { isNative } from './native'

interface ChannelConfig {
  getChannel(): Promise<Record<string, unknown>>
}

const plugin = isNative ? registerPlugin<ChannelConfig>('com.kelvo.app/channel_config') : null

/** The sales channel that the package was built for; `null` if it has none. */
export async function nativeChannel(): Promise<Record<string, unknown> | null> {
  try {
    const answer = await plugin?.getChannel()
    return answer && typeof answer === 'object' ? answer : null
  } catch {
    return null
  }
}
