import { shallowReactive } from 'vue'
import { navigator } from '@/kernel/navigator'
import { type Overlay, overlays } from '@/kernel/overlays'
import type { Checked } from '@/translation/message'
import FailureBanners from './failure_banners.vue'
import { LoadingOverlay } from './loading_overlay'

export enum ToastType {
  success = 'assets/common/toast_success.svg',
  error = 'assets/common/toast_error.svg',
  warning = 'assets/common/toast_warning.svg',
  prompt = 'assets/common/toast_prompt.svg',
}

/** Shows the player the result of an action. Texts are translation keys or already translated. */
export class KxToastWidget {
  static showSuccess = <T extends string>(text: Checked<T>) =>
    KxToastWidget.showCustomToast(text, ToastType.success)
  static showError = <T extends string>(text: Checked<T>) =>
    KxToastWidget.showCustomToast(text, ToastType.error)
  static showWarning = <T extends string>(text: Checked<T>) =>
    KxToastWidget.showCustomToast(text, ToastType.warning)
  static showPrompt = <T extends string>(text: Checked<T>) =>
    KxToastWidget.showCustomToast(text, ToastType.prompt)

  static showCustomToast<T extends string>(text: Checked<T>, type: ToastType, time?: number) {
    LoadingOverlay.show(type, text, time)
  }

  /** Shows a speech bubble above an element until the player taps outside it. */
  static showToast<T extends string>(
    anchor: Element,
    text: Checked<T>,
    { state = 0, isReward = false } = {},
  ) {
    return navigator.popup(() => import('./speech_bubble.vue'), { anchor, text, state, isReward })
  }

  private static readonly _failures = shallowReactive<{ message: string }[]>([])
  private static _failureHost: Overlay | undefined

  /** Shows for 3 s why something could not be submitted. Several banners are shown below each other. */
  static customToastSocketMsg<T extends string>(message: Checked<T>) {
    const failures = KxToastWidget._failures
    const failure = { message }
    if (!failures.length) KxToastWidget._failureHost = overlays.show(FailureBanners, { failures })
    failures.push(failure)
    setTimeout(() => {
      failures.splice(failures.indexOf(failure), 1)
      if (!failures.length) KxToastWidget._failureHost?.close()
    }, 3000)
  }
}
