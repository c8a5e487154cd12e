import { navigator } from '@/kernel/navigator'
import type { TextField } from '@/kernel/text_field'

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
  /** What the player types: `new TextField('', sixDigits)`. */
  code: TextField
  /** Whether the confirmed code is being checked. */
  isBusy?: () => boolean
  onSend: (contact: CodeContact) => void
  /** The code has its six digits. The dialog stays open: the caller closes it when the code is accepted. */
  onConfirm: (contact: CodeContact) => void
}

export class VerifyCodeDialog {
  /** Asks for a one-time code; `.layer.close()` of what this returns closes the dialog. */
  static show(about: VerifyCodeDialogProps) {
    about.code.clear()
    return navigator.dialog(
      () => import('./kx_verify_code_dialog.vue'),
      { about },
      { dismissible: false, mask: '#00000066' },
    )
  }
}
