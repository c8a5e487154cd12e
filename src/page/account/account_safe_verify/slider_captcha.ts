import { navigator } from '@/kernel/navigator'
import type { CaptchaRequest } from './safe_verify_controller'

export class SliderCaptcha {
  /** Shows a captcha. Resolves with the solution to send to the server, or with nothing if the player gives up. */
  static show(request: CaptchaRequest) {
    return navigator.dialog(() => import('./kx_safe_verify.vue'), { request }, { dismissible: false })
  }
}
