import { State } from '@/kernel/controller'
import { anyAccount, ungrouped, withoutBlanks } from '@/common/inputs/form_filters'
import { FormField } from '@/common/inputs/form_field'

/** A number, an e-mail address or a key. Once it is whole, it is clear whether its points belong to it. */
class AnyAccount extends FormField {
  constructor() {
    super(anyAccount)
  }
  override leave() {
    super.leave()
    this.text = ungrouped(this.text)
  }
}

/** Where a fiat withdrawal goes. Each method asks for some of these. */
export class AccountForm extends State {
  /** What is chosen from a list is a name in it; empty without one. */
  readonly bankController = new FormField()
  readonly keyTypeController = new FormField()
  /** The code of the document that the number belongs to. */
  idType = ''
  readonly bankAccountController = new FormField(ungrouped)
  readonly accountNameController = new FormField()
  readonly ifscCodeController = new FormField(withoutBlanks)
  readonly branchController = new FormField()
  readonly idNumberController = new FormField(ungrouped)
  /** Of e-wallets, mobile money and instant payments. */
  readonly commonAccountController = new AnyAccount()
  readonly recipientNameController = new FormField()
  readonly beneficiaryCountryCodeController = new FormField(withoutBlanks)
  readonly sortCodeController = new FormField(withoutBlanks)
  readonly gbpAccountNoController = new FormField(ungrouped)
  readonly bankCodeKeyController = new FormField()
  readonly bankCodeValueController = new FormField()
  readonly beneficiaryPostalCodeController = new FormField()
  readonly bankTypeController = new FormField()
  readonly ibanController = new FormField(withoutBlanks)
}

export type AccountField = {
  [K in keyof AccountForm]: AccountForm[K] extends FormField ? K : never
}[keyof AccountForm]
