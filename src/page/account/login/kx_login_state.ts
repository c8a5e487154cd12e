import type { Captcha } from '@/api/account/user_repository'
import { plainText } from '@/common/parsing/plain_text'
import { State } from '@/kernel/controller'
import { TextField } from '@/kernel/text_field'
import { noWhiteSpace } from '../form/login_regex_formatter'

/** What the player types, and what is wrong with it: a catalogue key, the server's words or the empty text. */
export class LoginState extends State {
  readonly account = new TextField('', (next, before) => noWhiteSpace(plainText(next), before))
  readonly password = new TextField('', noWhiteSpace)
  accountError = ''
  passwordError = ''
  /** The last solved one goes with every later attempt. */
  captcha: Required<Captcha> | null = null
}
