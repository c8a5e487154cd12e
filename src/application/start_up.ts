import { createApp } from 'vue'
import { HotfixRepository } from '@/api/update/hotfix_repository'
import { holdDrawings, readDrawingsAhead } from '@/common/pictures/held_drawings'
import { followOwnPictures } from '@/common/pictures/load_again'
import { keepOfflinePictures } from '@/common/status/offline_pictures'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { afterFirstScreen } from '@/kernel/first_screen'
import { fetchSoon, setWaitingView } from '@/kernel/lazy_view'
import { locator } from '@/kernel/locator'
import { logger, LogLevel, reportError, setErrorReporter } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { overlays } from '@/kernel/overlays'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { followScreen } from '@/kernel/screen'
import { vScroll } from '@/kernel/scroll'
import { vField } from '@/kernel/text_field'
import { AnswerCode } from '@/network/answer_code'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { onBackKey } from '@/platform/back_key'
import { recordCrash } from '@/platform/crash_reports'
import { openNewWindows } from '@/platform/launcher'
import { textScale } from '@/platform/text_scale'
import App from './app.vue'
import { AppBinding } from './app_binding'
import { initDeepLinks } from './deep_links'
import { followReturns } from './follow_returns'
import { AppLifecycle } from './lifecycle'
import { keepOnePlayer } from './same_player'
import { loadCountryData } from './start_locale'
import './style.css'
import WaitingView from './waiting_view.vue'

export function reportErrorAndLog(error: unknown) {
  // A session may end while pages are still loading. That is no fault of the app, so it is only logged as a warning.
  if (error instanceof NotSuccessException && error.code === AnswerCode.sessionEnded) {
    return logger.log(LogLevel.w, String(error))
  }
  const frame = '🙅'.repeat(27)
  const exception = String(error)
  const stackTrace = String((error as Error | null)?.stack)
  logger.log(LogLevel.e, `${frame}\n : ${JSON.stringify({ exception, stackTrace })}\n${frame}\n`)
}

/** Sends errors to the crash service, or to the log if there is none. */
const reportCrash = (error: unknown) => void recordCrash(error).catch(() => reportError(error))

/** How Vue names event handlers as the source of an error: in a build, and during development. */
const EVENT_HANDLER = /runtime-[56]$|event handler$/

/** If a request after a tap has failed, and the page hasn't handled that, the player reads why. */
function onViewError(error: unknown, _: unknown, source: string) {
  const isAnswer = error instanceof NotSuccessException && error.code !== AnswerCode.sessionEnded
  if (isAnswer && EVENT_HANDLER.test(source)) KxToastWidget.showError(error.message)
  else reportCrash(error)
}

declare module 'vue' {
  interface GlobalDirectives {
    vField: typeof vField
    vScroll: typeof vScroll
  }
}

export async function startUp() {
  setErrorReporter(reportErrorAndLog)
  addEventListener('error', (event) => reportCrash(event.error ?? event.message))
  addEventListener('unhandledrejection', (event) => reportError(event.reason))
  followOwnPictures()
  followScreen(await textScale().catch(() => 1))

  await KxSharedPrefsUtil.init()
  HttpService.codeVersion = HotfixRepository.getAppCodeVersion
  locator.put('HttpService', () => new HttpService())
  // The HTTP service is created at once, because it first has to read the device's data for the request headers.
  locator.find('HttpService')

  const app = createApp(App)
  app.directive('field', vField)
  app.directive('scroll', vScroll)
  app.config.errorHandler = onViewError

  await loadCountryData()
  AppBinding.dependencies()
  AppLifecycle.addListener()
  followReturns()
  keepOnePlayer()
  setWaitingView(WaitingView)
  navigator.toNamed('/root')
  // The home page's controller starts before the page is built, so that the lobby loads in the meantime.
  locator.find('HomeController')
  await HttpService.to.ready()
  app.mount('#app')
  initDeepLinks()
  openNewWindows()
  onBackKey(() => overlays.modal || navigator.systemBack())
  void afterFirstScreen().then(async () => {
    requestIdleCallback(() => keepOfflinePictures())
    void fetchSoon()
    await holdDrawings()
    await readDrawingsAhead()
  })
}
