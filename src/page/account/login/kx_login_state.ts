import type { Captcha } from '@/api/user/user_repository'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { noWhiteSpace } from './login_regex_formatter'

/** What the player types, and what is wrong with it; an empty text is no error. */
export class LoginState extends State {
  readonly account = new TextField('', noWhiteSpace)
  readonly password = new TextField('', noWhiteSpace)
  accountError = ''
  passwordError = ''
  /** The last solved one goes with every later attempt. */
  captcha: Required<Captcha> | null = null
}
