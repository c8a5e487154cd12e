import { navigator } from '@/kernel/navigator'

export type AccountVerifyType = 'phone' | 'email'

/** A login that the player has to confirm with a one-time code. */
export interface LoginVerifyModel {
  account: string
  password: string
  /** 1 if `account` is a login id, 0 if it is an e-mail address or a phone number. */
  normal: number
  /** The dialling code of the phone that the one-time code was sent to. */
  mobileArea?: string
}

export interface AccountVerifyDialogProps {
  /** "login": the code finishes a login. "verify": the code confirms the player's e-mail address or phone number. */
  scene: 'login' | 'verify'
  type: AccountVerifyType
  /** Where the code is sent: an e-mail address, or a phone number without its dialling code. */
  account: string
  loginInfo?: LoginVerifyModel
  mobileArea?: string
  areaCode?: string
}

export class AccountVerifyDialog {
  static show(about: AccountVerifyDialogProps) {
    return navigator.dialog(
      () => import('./kx_account_verify_dialog.vue'),
      { about },
      { dismissible: false, mask: '#00000066' },
    )
  }
}
