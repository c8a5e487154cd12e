import { navigator } from '@/kernel/navigator'

export class AccountKYCDatePicker {
  /** Opens a date picker at `initialDate` or today. Resolves with "1990-11-05", or with nothing if cancelled. */
  static show(initialDate?: Date) {
    return navigator.sheet(() => import('./account_kyc_date_picker.vue'), { initialDate }, { mask: '#0006' })
  }
}
