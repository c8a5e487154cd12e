import { navigator } from '@/kernel/navigator'

export class AccountKYCDatePicker {
  /** Has the player turn the wheels to a day, from `initialDate` or today on; gives "1990-11-05", or nothing. */
  static show(initialDate?: Date) {
    return navigator.sheet(() => import('./account_kyc_date_picker.vue'), { initialDate }, { mask: '#0006' })
  }
}
