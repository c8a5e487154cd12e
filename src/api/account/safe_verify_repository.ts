import { real } from '@/kernel/json'
import { HttpService } from '@/network/http_service'
import { normalizePhone } from './normalize_phone'

/**
 * The server calls of the slider captcha. They return the whole response, because the captcha's dialog reacts to its
 * `code`.
 */
export class SafeVerifyRepository {
  /** Requests a puzzle: "captchaId", "image1" (the picture with a gap) and "image2" (the missing piece). */
  static async getSecurityCode(about: {
    account: string
    mobileArea?: string
    type?: string
    normal?: string
  }) {
    const { account, mobileArea, type, normal } = about
    return HttpService.to.httpClient.post('/api/web/player/getSecurityCode', {
      data: await normalizePhone({ account, mobileArea, type, normal }),
    })
  }

  /**
   * Checks where the player has put the missing piece of the picture. The response's message is "success" if the
   * piece is in the gap.
   */
  static verifyCaptchaPosition({ x, width, captchaId }: { x: number; width: number; captchaId: string }) {
    return HttpService.to.httpClient.post('/api/web/player/verifyCaptchaPosition', {
      data: { x: real(x), width: real(width), security: true, captchaId },
    })
  }
}
