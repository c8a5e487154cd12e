import { EventBusUtils } from '@/kernel/event_bus'
import { logger } from '@/kernel/logger'
import { deviceLocale } from '@/platform/device'
import { packageInfo } from '@/platform/package_info'
import { nativeChannel } from '@/platform/sales_channel'
import { settings } from '@/platform/settings'
import { currentForm, locale } from '@/translation/message'

export type AppEnvironment = 'development' | 'production'
export type AppLifecycleState = 'resumed' | 'inactive' | 'paused'

/** Fired when `Application.lifecycle` has changed. */
export class AppLifecycleEvent {
  constructor(readonly state: AppLifecycleState) {}
}

const TENANT_11 = ['com.nimbra.game.t11', 'com.nimbra.test.t11']
const TITLES = {
  development: { '10': 'KXTest', '11': 'R4Test' },
  production: { '10': 'Kelvo', '11': 'R4Vip' },
} as const

let deviceLanguage = ''

/** Information about this build and its tenant, and whether the app is in the foreground. */
export class Application {
  static lifecycle: AppLifecycleState = 'inactive'

  static async getEnvironment(): Promise<AppEnvironment> {
    const { packageName } = await packageInfo()
    return packageName.startsWith('com.nimbra.test') ? 'development' : 'production'
  }

  static async getDefaultTid(): Promise<'10' | '11'> {
    const { packageName } = await packageInfo()
    return TENANT_11.includes(packageName) ? '11' : '10'
  }

  static async getDefaultChannelId(): Promise<string> {
    return (await Application.getDefaultTid()) === '11' ? '1440' : '1000'
  }

  /**
   * The settings of the sales channel that the package was built for: "channel", "domain" and "shareCode", each
   * optional.
   */
  static getChannelFromNative = nativeChannel

  /** The version of the installed package. */
  static getAppVersion = async (): Promise<string> => (await packageInfo()).version

  static async getAppShowTitleName(): Promise<string> {
    return TITLES[await Application.getEnvironment()][await Application.getDefaultTid()]
  }

  static async getChatUrl(): Promise<string> {
    return new URL(settings.chat[await Application.getDefaultTid()] ?? '', settings.server).href
  }

  static languageCode(): string {
    return locale.language || deviceLanguage
  }

  /** Reads the device's language and country. The app uses this language until the player's own language is known. */
  static async readDeviceLocale() {
    const device = await deviceLocale()
    deviceLanguage = currentForm(device.language)
    return { ...device, language: deviceLanguage }
  }

  static setLifecycle(state: AppLifecycleState) {
    if (state === Application.lifecycle) return
    Application.lifecycle = state
    EventBusUtils.getInstance().fire(new AppLifecycleEvent(state))
    logger.logs(`Application lifecycle changed to: AppLifecycleState.${state}`)
  }

  static isAppInForeground(): boolean {
    return Application.lifecycle !== 'paused'
  }
}
