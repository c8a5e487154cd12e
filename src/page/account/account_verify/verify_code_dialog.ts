import { navigator } from '@/kernel/navigator'
import { TextField } from '@/kernel/text_field'
import { sixDigits } from '../form/six_digits'

/**
 * Where the code is sent: to the e-mail address or phone number that is bound to the player's account, or (`unBind…`)
 * to a new one, which the code is going to bind.
 */
export type VerifyCodeDialogType = 'email' | 'mobile' | 'unBindEmail' | 'unBindMobile'

/** Where to send the code. The player can switch `type` between e-mail and phone. */
export interface CodeContact {
  type: VerifyCodeDialogType
  account: string
  /** The dialling code of a phone number, without its plus. */
  mobileArea: string
}

export interface VerifyCodeDialogProps {
  type: VerifyCodeDialogType
  /** The bound e-mail address or phone number that the code is sent to. */
  account?: string
  mobileAreaCode?: string
  /** Sends a code as soon as the dialog opens. */
  autoStart?: boolean
  /** A code has been sent already: the dialog starts with the countdown to the next one. */
  isSent?: boolean
  /** How many seconds are left until another code can be sent, if the last one wasn't sent just now. */
  wait?: number
  /** The input for the code: `new TextField('', sixDigits)`. Only callers that want to clear it have to pass one. */
  code?: TextField
  /** Whether the caller is still submitting the last code. */
  isBusy?: () => boolean
  /** Has the server send a code. If this throws, the dialog shows the error. */
  onSend: (contact: CodeContact) => unknown
  /**
   * Submits the six digits. Further taps are ignored until this resolves. If it throws, the dialog shows the error.
   * The caller closes the dialog once the code is accepted.
   */
  onConfirm: (contact: CodeContact, code: string) => unknown
}

export type OpenCodeDialog = VerifyCodeDialogProps & { code: TextField }

export class VerifyCodeDialog {
  /** Opens the dialog that asks for a one-time code. `.layer.close()` on the result closes it. */
  static show({ code = new TextField('', sixDigits), ...about }: VerifyCodeDialogProps) {
    code.clear()
    return navigator.dialog(
      () => import('./kx_verify_code_dialog.vue'),
      { about: { ...about, code } },
      { dismissible: false, mask: '#00000066' },
    )
  }
}
