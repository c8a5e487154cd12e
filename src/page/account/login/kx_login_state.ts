import type { Captcha } from '@/api/account/user_repository'
import { anyAccount } from '@/common/inputs/form_filters'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { noWhiteSpace } from '../form/login_regex_formatter'

/** The inputs and their errors. An error is a translation key, the server's message, or empty. */
export class LoginState extends State {
  readonly account = new TextField('', anyAccount)
  readonly password = new TextField('', noWhiteSpace)
  accountError = ''
  passwordError = ''
  /** The last solved captcha. It is sent with every further login attempt. */
  captcha: Required<Captcha> | null = null
  /** The login methods failed to load. */
  loadFailed = false
}
