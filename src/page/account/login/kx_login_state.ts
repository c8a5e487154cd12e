import type { Captcha } from '@/api/account/user_repository'
import { anyAccount } from '@/common/inputs/form_filters'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { noWhiteSpace } from '../form/login_regex_formatter'

/** What the player types, and what is wrong with it: a catalogue key, the server's words or the empty text. */
export class LoginState extends State {
  readonly account = new TextField('', anyAccount)
  readonly password = new TextField('', noWhiteSpace)
  accountError = ''
  passwordError = ''
  /** The last solved one goes with every later attempt. */
  captcha: Required<Captcha> | null = null
  /** The site has not said how players log in. */
  loadFailed = false
}
