import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { kxErrorMessage, NotSuccessException, type ResponseModel } from '@/network/response'

/** Returns whether the server has sent the one-time code that `request` asks for. If not, shows the error. */
export async function isCodeSent(request: Promise<ResponseModel>): Promise<boolean> {
  try {
    const answer = await request
    if (answer.code !== 0) throw NotSuccessException.fromRespData(answer)
    return true
  } catch (error) {
    KxToastWidget.showError(kxErrorMessage(error))
    return false
  }
}
