import { navigator } from '@/kernel/navigator'
import { TextField } from '@/kernel/text_field'
import { sixDigits } from '../form/six_digits'

/** To the player's verified address or number, or to one that the code binds to the player. */
export type VerifyCodeDialogType = 'email' | 'mobile' | 'unBindEmail' | 'unBindMobile'

/** Where the code goes; the player may have chosen another kind than the dialog was opened with. */
export interface CodeContact {
  type: VerifyCodeDialogType
  account: string
  /** The dialling code of a phone number, without its plus. */
  mobileArea: string
}

export interface VerifyCodeDialogProps {
  type: VerifyCodeDialogType
  /** The verified address or number. */
  account?: string
  mobileAreaCode?: string
  /** Asks for a code as soon as it shows. */
  autoStart?: boolean
  /** A code is on its way already: only the wait for the next one begins. */
  isSent?: boolean
  /** How many seconds are left of that wait, when the code was not sent just now. */
  wait?: number
  /** What the player types, for callers that clear it themselves: `new TextField('', sixDigits)`. */
  code?: TextField
  /** Whether the caller is still at work on the last code. */
  isBusy?: () => boolean
  /** Asks the server for a code. What it fails with is shown to the player. */
  onSend: (contact: CodeContact) => unknown
  /**
   * Gets the six digits. Until its promise ends a further tap does nothing; what it fails with is shown to the
   * player. The dialog stays open: the caller closes it when the code is accepted.
   */
  onConfirm: (contact: CodeContact, code: string) => unknown
}

export type OpenCodeDialog = VerifyCodeDialogProps & { code: TextField }

export class VerifyCodeDialog {
  /** Asks for a one-time code; `.layer.close()` of what this returns closes the dialog. */
  static show({ code = new TextField('', sixDigits), ...about }: VerifyCodeDialogProps) {
    code.clear()
    return navigator.dialog(
      () => import('./kx_verify_code_dialog.vue'),
      { about: { ...about, code } },
      { dismissible: false, mask: '#00000066' },
    )
  }
}
