import { type RechargeOrder, WalletDynamicStateBean } from '@/api/wallet/deposit_bean'
import type { Option } from '@/common/form/option'
import { FormField } from '@/common/inputs/form_field'
import { ungrouped } from '@/common/inputs/form_filters'
import { State } from '@/kernel/controller'
import type { TextKey } from '@/translation/message'

/** The details that a payment provider can ask for. They are sent with the deposit order. */
type Further = Partial<Pick<RechargeOrder, 'name' | 'mobile' | 'accountNo' | 'bankName' | 'bankCode'>>

interface FormRow {
  title: TextKey
  field: FormField
  sentAs: keyof Further
  input?: 'phone' | 'bank'
}

/** The form for the details that a payment provider (`channel`) asks for, such as a phone number. */
export class ChannelForm extends State {
  /** Whether the list of fields has loaded. */
  isKnown = false
  /** The error if the list of fields could not be loaded. */
  failure: unknown = null
  dynamicState = new WalletDynamicStateBean()

  readonly bankController = new FormField()
  readonly realNameController = new FormField()
  readonly phoneController = new FormField(ungrouped)
  readonly accountNoController = new FormField(ungrouped)
  readonly holderNameController = new FormField()

  private readonly _kinds: Record<string, FormRow> = {
    name: { title: 'wallet_your_real_mame', field: this.realNameController, sentAs: 'name' },
    phone: { title: 'wallet_phone', field: this.phoneController, sentAs: 'mobile', input: 'phone' },
    bankName: {
      title: 'wallet_payment_bank_name',
      field: this.bankController,
      sentAs: 'bankName',
      input: 'bank',
    },
    accountNo: {
      title: 'wallet_Payment_bank_accountNO',
      field: this.accountNoController,
      sentAs: 'accountNo',
    },
    holderName: { title: 'wallet_hold_name', field: this.holderNameController, sentAs: 'name' },
  }

  /** Shows the loaded fields, and fills in what the player entered for his previous deposit. */
  fill(form: WalletDynamicStateBean) {
    this.dynamicState = form
    const last = form.lastDeposit
    this.realNameController.text = this.holderNameController.text = last?.name ?? ''
    this.phoneController.text = last?.phone ?? ''
    this.accountNoController.text = last?.accountNo ?? ''
    const names = this.banks.map(({ value }) => value)
    this.bankController.text = names.find((name) => name === last?.bankName) ?? names[0] ?? ''
  }

  get callingCode() {
    return (this.dynamicState.code ?? '').replace('+', '')
  }
  get hasBanks() {
    return this.dynamicState.typeList.includes('bankName')
  }
  get banks(): Option[] {
    return this.dynamicState.rechargeBankVOS.map(({ bankName }) => ({
      value: bankName ?? '',
      label: bankName ?? '',
    }))
  }

  /** The kinds of fields that the player fills in. `bankCode` isn't one: it follows from the chosen bank. */
  private get _kindsAsked(): string[] {
    const kinds = this.dynamicState.typeList.filter((kind) => kind !== 'bankCode')
    return kinds.map((kind) => (kind === 'name' && this.hasBanks ? 'holderName' : kind))
  }
  get rows(): FormRow[] {
    return this._kindsAsked.flatMap((kind) => this._kinds[kind] ?? [])
  }
  /** Whether the payment provider asks for a field that this app doesn't know. If so, no order can be sent. */
  get isForeign() {
    return this._kindsAsked.some((kind) => !(kind in this._kinds))
  }

  /** The first empty field. The bank isn't checked: the first one in the list is preselected. */
  get missing(): FormField | undefined {
    return this.rows.find(({ field, input }) => input !== 'bank' && !field.text.trim())?.field
  }

  get further(): Further {
    const further: Further = {}
    for (const { field, sentAs } of this.rows) further[sentAs] = field.text
    if (!this.hasBanks) return further
    const bank = this.dynamicState.rechargeBankVOS.find(({ bankName }) => bankName === further.bankName)
    return { ...further, bankCode: bank ? (bank.bankCode ?? '0') : '' }
  }
}
