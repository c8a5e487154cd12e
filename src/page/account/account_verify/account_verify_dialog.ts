import { navigator } from '@/kernel/navigator'

export type AccountVerifyType = 'phone' | 'email'

/** A login that the server wants confirmed by the code that it has sent. */
export interface LoginVerifyModel {
  account: string
  password: string
  /** 1 for a login id. */
  normal: number
  /** Of the phone that the code went to. */
  mobileArea?: string
}

export interface AccountVerifyDialogProps {
  /** Finishes a login, or binds the address or the number to the player. */
  scene: 'login' | 'verify'
  type: AccountVerifyType
  /** Where the code goes: an address, or a number without its area. */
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
