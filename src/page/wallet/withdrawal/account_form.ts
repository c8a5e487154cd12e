import { State } from '@/kernel/controller'
import { anyAccount, ungrouped, withoutBlanks } from '@/common/inputs/form_filters'
import { FormField } from '@/common/inputs/form_field'

/**
 * A field for an account number, e-mail address or payment key. Separators in a number are only removed when the
 * field loses the focus: until then, a typed "12." may still become an e-mail address.
 */
class AnyAccount extends FormField {
  constructor() {
    super(anyAccount)
  }
  override leave() {
    super.leave()
    this.text = ungrouped(this.text)
  }
}

/** The fields for the account that a fiat withdrawal is paid to. Each method shows only some of them. */
export class AccountForm extends State {
  /** The server's name for the chosen bank; empty if none is chosen. */
  readonly bankController = new FormField()
  readonly keyTypeController = new FormField()
  /** The type of the identity document, like "CC". The document's number is in `idNumberController`. */
  idType = ''
  readonly bankAccountController = new FormField(ungrouped)
  readonly accountNameController = new FormField()
  readonly ifscCodeController = new FormField(withoutBlanks)
  readonly branchController = new FormField()
  readonly idNumberController = new FormField(ungrouped)
  /** The account for e-wallets, mobile money and instant payments. */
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
