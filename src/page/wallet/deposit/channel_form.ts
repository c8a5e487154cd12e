import { type RechargeOrder, WalletDynamicStateBean } from '@/api/wallet/deposit_bean'
import type { Option } from '@/common/form/option'
import { FormField } from '@/common/inputs/form_field'
import { ungrouped } from '@/common/inputs/form_filters'
import { State } from '@/kernel/controller'
import type { TextKey } from '@/translation/message'

/** The further fields of an order. */
type Further = Partial<Pick<RechargeOrder, 'name' | 'mobile' | 'accountNo' | 'bankName' | 'bankCode'>>

interface FormRow {
  title: TextKey
  field: FormField
  sentAs: keyof Further
  input?: 'phone' | 'bank'
}

/** The further fields of one channel: another channel has a form of its own, and nothing is carried over. */
export class ChannelForm extends State {
  /** The server has told what the channel asks for. */
  isKnown = false
  /** Why it could not tell. */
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

  /** Begins with the player's last deposit on the channel. */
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

  /** The code of a bank goes with its name: it has no row. */
  private get _kindsAsked(): string[] {
    const kinds = this.dynamicState.typeList.filter((kind) => kind !== 'bankCode')
    return kinds.map((kind) => (kind === 'name' && this.hasBanks ? 'holderName' : kind))
  }
  get rows(): FormRow[] {
    return this._kindsAsked.flatMap((kind) => this._kinds[kind] ?? [])
  }
  /** The channel asks for something that this app doesn't know: no order can satisfy it. */
  get isForeign() {
    return this._kindsAsked.some((kind) => !(kind in this._kinds))
  }

  /** The first row that is still empty. A bank is always chosen, where there are any. */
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
