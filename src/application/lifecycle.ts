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

function fireEvent(type: EventName) {
  logger.logs(type)
  EventBusUtils.fire(type)
}

function saveCurrency() {
  if (!locator.isRegistered('WalletController')) return logger.logs('WalletController not found')
  const { state } = locator.find('WalletController')
  // Stores the selected currency. Before the wallets have loaded, no currency is selected, and the stored one is
  // kept.
  if (state.selectedCurrency) state.keepCurrency()
}

/** What happens at each step between the foreground and the background. */
const steps: Partial<Record<`${PlatformState} to ${PlatformState}`, () => void>> = {
  'resumed to inactive'() {
    Application.setLifecycle('inactive')
    fireEvent('app-onInactive')
    saveCurrency()
  },
  'inactive to hidden': () => logger.logs('app-onHide'),
  'hidden to paused'() {
    Application.setLifecycle('paused')
    logger.logs('app-paused')
  },
  'paused to hidden': () => fireEvent('app-onRestart'),
  'hidden to inactive': () => fireEvent('app-onShow'),
  'inactive to resumed'() {
    Application.setLifecycle('resumed')
    fireEvent('app-onResume')
  },
}

export class AppLifecycle {
  /** Starts to fire events when the app leaves the foreground and when it returns. */
  static addListener() {
    onLifecycle((now, before) => steps[`${before} to ${now}`]?.())
  }
}
