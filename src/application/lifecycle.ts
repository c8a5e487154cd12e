import { type EventName, EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger } from '@/kernel/logger'
import { onLifecycle, type PlatformState } from '@/platform/lifecycle'
import { Application } from '@/session/application'

declare module '@/kernel/event_bus' {
  interface Events {
    'app-onInactive': NoData
    'app-onRestart': NoData
    'app-onShow': NoData
    'app-onResume': NoData
  }
}

function tell(type: EventName) {
  logger.logs(type)
  EventBusUtils.fire(type)
}

function saveCurrency() {
  if (!locator.isRegistered('WalletController')) return logger.logs('WalletController not found')
  const { state } = locator.find('WalletController')
  // None is selected before the wallets have come: what was saved before still holds.
  if (state.selectedCurrency) state.keepCurrency()
}

/** What happens at each step between the foreground and the background. */
const steps: Partial<Record<`${PlatformState} to ${PlatformState}`, () => void>> = {
  'resumed to inactive'() {
    Application.setLifecycle('inactive')
    tell('app-onInactive')
    saveCurrency()
  },
  'inactive to hidden': () => logger.logs('app-onHide'),
  'hidden to paused'() {
    Application.setLifecycle('paused')
    logger.logs('app-paused')
  },
  'paused to hidden': () => tell('app-onRestart'),
  'hidden to inactive': () => tell('app-onShow'),
  'inactive to resumed'() {
    Application.setLifecycle('resumed')
    tell('app-onResume')
  },
}

export class AppLifecycle {
  /** Tells the app, from now on, when it leaves the foreground and when it comes back. */
  static addListener() {
    onLifecycle((now, before) => steps[`${before} to ${now}`]?.())
  }
}
