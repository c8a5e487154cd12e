import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { AnswerCode } from './answer_code'
import { isRefusal } from './response'

/**
 * Shows the server's reason if it has refused to load something. Other errors show nothing, because the page offers to
 * try again. If the session has ended, a dialog says so.
 */
export function showRefusal(error: unknown) {
  if (isRefusal(error) && error.code !== AnswerCode.sessionEnded) KxToastWidget.showError(error.message)
}
