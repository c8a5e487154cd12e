import { RegisterType } from '@/api/account/register_type'
import type { Country } from '@/api/account/user_repository'
import { ViewState } from '@/common/status/view_state'
import { State } from '@/kernel/controller'
import { CheckedField } from '../form/checked_field'
import { nameRules, passwordRules, withoutBlanks } from '../form/input_rules'
import { invitationHere } from './invitation'

const OWN: string[] = [RegisterType.email, RegisterType.phone, RegisterType.account]

/** The form for one registration method. Each form keeps its own inputs. */
export class RegisterForm extends State {
  readonly userNameController = new CheckedField(nameRules('auth_user_name_exist'), withoutBlanks)
  readonly passwordController = new CheckedField(passwordRules)
  /** The country that the visitor has picked; `null` for the one that he is in. */
  chosenCountry: Country | null = null

  /** `contact` is the form's first input, and `contactName` says what is typed there. */
  constructor(
    readonly contactName: 'email' | 'mobile' | 'accountName',
    readonly contact: CheckedField,
  ) {
    super()
  }

  get fields() {
    return [this.contact, this.userNameController, this.passwordController]
  }
}

export class RegisterState extends State {
  registerType = RegisterType.noon
  isAgree = true
  /** The invitation in the link that has led the player here. */
  invitation = invitationHere()

  /** The countries or the registration methods failed to load. */
  loadFailed = false
  countries: Country[] = []
  /** The code of the country that the visitor is in. */
  ipAreaCode = ''
  /** The registration methods that the operator offers, by country code; `null` until they have loaded. */
  registerMap: Record<string, { type: string; sort: number }[]> | null = null

  /** The form shows once it is known which forms there are. */
  get viewState() {
    if (this.registerMap) return ViewState.idle
    return this.loadFailed ? ViewState.error : ViewState.busy
  }

  private get _offered() {
    const offered = this.registerMap?.[this.ipAreaCode] ?? []
    return [...offered].sort((a, b) => a.sort - b.sort).map(({ type }) => type)
  }
  get registerTypes() {
    return this._offered.filter((type) => OWN.includes(type)) as RegisterType[]
  }
  /** The registration methods that use an account of another service, such as "google". */
  get otherTypes() {
    return this._offered.filter((type) => !OWN.includes(type))
  }
  /** The countries whose players can register with the form that is shown. */
  get countryList() {
    const type = this.registerType || RegisterType.account
    return this.countries.filter(({ areaCode }) =>
      this.registerMap?.[areaCode]?.some((one) => one.type === type),
    )
  }
}
