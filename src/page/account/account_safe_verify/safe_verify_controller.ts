import { SafeVerifyRepository } from '@/api/account/safe_verify_repository'
import type { Captcha } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { kxErrorMessage, type ResponseModel } from '@/network/response'
import { SafeVerifyEntity } from './safe_verify_entity'

declare module '@/kernel/locator' {
  interface Controllers {
    SafeVerifyController: SafeVerifyController
  }
}

/** The account for which a captcha has to be solved. A login also has `type` and `normal` (1 for a login id). */
export interface CaptchaRequest {
  account: string
  mobileArea?: string
  type?: string
  normal?: string
}

const SUCCESS_SHOWS = 1000

/** Loads captchas until the player has solved one, by dragging a puzzle piece into the gap of a picture. */
export class SafeVerifyController extends Controller {
  puzzle: SafeVerifyEntity | null = null
  /** The position of the puzzle piece, in percent of the picture's width. */
  value = 0
  isLoading = false
  isVerified = false
  /** How many seconds the last drag took. */
  costTime = ''

  private _startTime = 0

  constructor(
    private readonly _request: CaptchaRequest,
    private readonly _onSuccess: (solved: Required<Captcha>) => void,
  ) {
    super()
  }

  override onInit() {
    void this.requestGetImageCode()
  }

  async requestGetImageCode() {
    const answer = await this._ask(SafeVerifyRepository.getSecurityCode(this._request))
    if (!answer) return
    const puzzle = answer.data.data ?? {}
    if (Object.keys(puzzle).length) this.puzzle = SafeVerifyEntity.fromJson(puzzle)
    this.value = 0
  }

  startDrag() {
    this._startTime = Date.now()
  }

  /** Has the server check the puzzle piece's position. `width` is the picture's width on this screen. */
  async verifyImgCode(width: number) {
    this.costTime = ((Date.now() - this._startTime) / 1000).toFixed(1)
    const solved = { width, x: (this.value / 100) * width, captchaId: this.puzzle!.captchaId }
    const answer = await this._ask(SafeVerifyRepository.verifyCaptchaPosition(solved))
    if (answer?.message === 'success') {
      this.isVerified = true
      this.after(SUCCESS_SHOWS, () => this._onSuccess(solved))
    } else if (answer) {
      KxToastWidget.showError(answer.message ?? '')
      await this.requestGetImageCode()
    }
  }

  /** Returns `null` if the request fails. The player can then drag again, or load another puzzle. */
  private async _ask(request: Promise<ResponseModel>) {
    this.isLoading = true
    try {
      return await request
    } catch (error) {
      if (!this.isClosed) KxToastWidget.showError(kxErrorMessage(error))
      return null
    } finally {
      this.isLoading = false
    }
  }
}
