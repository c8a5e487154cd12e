import { navigator } from '@/kernel/navigator'
import type { CaptchaRequest } from './safe_verify_controller'

export class SliderCaptcha {
  /** Gives what the guarded request has to carry, or nothing when the player gave up. */
  static show(request: CaptchaRequest) {
    return navigator.dialog(() => import('./kx_safe_verify.vue'), { request }, { dismissible: false })
  }
}
