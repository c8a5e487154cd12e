import { navigator } from '@/kernel/navigator'
import { TextField } from '@/kernel/text_field'
import { sixDigits } from '../form/six_digits'

/**
 * Where the code is sent. `email` and `mobile`: to the account's e-mail address or phone number. `unBind…`: to a new
 * one, which is then added to the account.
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
  /**
   * Whether a code has been sent already. The dialog then starts with the countdown until another code can be sent.
   */
  isSent?: boolean
  /** How many seconds are left until another code can be sent. Default: the full waiting time. */
  wait?: number
  /** The input for the code, made by `new TextField('', sixDigits)`. Pass one only to be able to clear it. */
  code?: TextField
  /** Whether the caller is still submitting a code. */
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
