import { RegisterType } from '@/api/account/register_type'
import type { Country } from '@/api/account/user_repository'
import { State } from '@/kernel/controller'
import { CheckedField } from '../form/checked_field'
import { nameRules, passwordRules, withoutBlanks } from '../form/input_rules'
import { invitationHere } from './invitation'

const OWN: string[] = [RegisterType.email, RegisterType.phone, RegisterType.account]

/** One way of registering. Each keeps what was typed into it. */
export class RegisterForm extends State {
  readonly userNameController = new CheckedField(nameRules('auth_user_name_exist'), withoutBlanks)
  readonly passwordController = new CheckedField(passwordRules)
  /** Another country than the visitor's. */
  chosenCountry: Country | null = null

  /** `contact` is its own first input: an e-mail address, a phone number or a login id. */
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
  /** From the link that led the player here. */
  invitation = invitationHere()

  /** Some of what follows did not come. */
  loadFailed = false
  countries: Country[] = []
  /** The visitor's area. */
  ipAreaCode = ''
  /** The ways of registering that the site offers, by area. */
  registerMap: Record<string, { type: string; sort: number }[]> = {}

  /** Nobody can register without it; what an earlier visit has kept will do. */
  get isMissing() {
    return this.loadFailed && !(this._offered.length && this.countries.length)
  }

  private get _offered() {
    const offered = this.registerMap[this.ipAreaCode] ?? []
    return [...offered].sort((a, b) => a.sort - b.sort).map(({ type }) => type)
  }
  get registerTypes() {
    return this._offered.filter((type) => OWN.includes(type)) as RegisterType[]
  }
  /** Accounts of other services. */
  get otherTypes() {
    return this._offered.filter((type) => !OWN.includes(type))
  }
  /** The countries whose players may register with the form that shows. */
  get countryList() {
    const type = this.registerType || RegisterType.account
    return this.countries.filter(({ areaCode }) =>
      this.registerMap[areaCode]?.some((one) => one.type === type),
    )
  }
}
