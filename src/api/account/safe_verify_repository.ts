import { real } from '@/kernel/json'
import { HttpService } from '@/network/http_service'
import { asDialled } from './as_dialled'

/** The slider captcha. The dialog judges the answers. */
export class SafeVerifyRepository {
  /** Asks for a puzzle: "captchaId", "image1" (the picture with its gap) and "image2" (the piece). */
  static async getSecurityCode(about: {
    account: string
    mobileArea?: string
    type?: string
    normal?: string
  }) {
    const { account, mobileArea, type, normal } = about
    return HttpService.to.httpClient.post('/api/web/player/getSecurityCode', {
      data: await asDialled({ account, mobileArea, type, normal }),
    })
  }

  /** The answer's message is "success" when the piece lies in the gap. */
  static verifyCaptchaPosition({ x, width, captchaId }: { x: number; width: number; captchaId: string }) {
    return HttpService.to.httpClient.post('/api/web/player/verifyCaptchaPosition', {
      data: { x: real(x), width: real(width), security: true, captchaId },
    })
  }
}
