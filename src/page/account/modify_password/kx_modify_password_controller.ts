/*
 * Lets a player replace his password by typing the old one once and the new one twice. Watchers
 * check the inputs while he types and write the result into the box concerned; a submit goes
 * through the rules again and sends only what passes them. One request runs at a time and ends in
 * a toast. The fields are emptied only on success, so after a failure the same entries can be sent
 * again.
 */
import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller, State } from '@/kernel/controller'
import { oneAtATime } from '@/kernel/requests'
import { TextField } from '@/kernel/text_field'
import { attempt } from '@/network/attempt'
import { NotSuccessException } from '@/network/response'
import type { TextKey } from '@/translation/message'
import { noWhiteSpace } from '../form/login_regex_formatter'

declare module '@/kernel/locator' {
  interface Controllers {
    ModifyPasswordController: ModifyPasswordController
  }
}

/** One of the three password inputs, with its error message. */
class ModifyPasswordBox extends State {
  readonly field = new TextField('', noWhiteSpace)
  error: TextKey | '' = ''

  constructor(
    readonly title: TextKey,
    readonly whenEmpty: TextKey,
  ) {
    super()
  }
}

/** The error for the first rule that a new password breaks; empty if there is none. */
export function validateNewPasswordText(password: string): TextKey | '' {
  // The order of the rules decides which error is shown: "ab1" has a letter and a digit, so it
  // gets as far as the length. An empty text fails here already, so callers look for that first.
  if (!/[a-z]/i.test(password)) return 'auth_password_character'
  if (!/\d/.test(password)) return 'auth_password_number'
  if (/\s/.test(password)) return 'auth_password_error1'
  if (password.length < 6) return 'auth_password_min'
  // 47 characters still pass, 48 are refused.
  return password.length < 48 ? '' : 'auth_multiple_password_less_char'
}

export class ModifyPasswordController extends Controller {
  readonly old = new ModifyPasswordBox('auth_old_password', 'auth_multiple_old_password_not_empty')
  readonly newFirst = new ModifyPasswordBox('auth_new_password', 'auth_multiple_new_password_not_empty')
  readonly newSecond = new ModifyPasswordBox(
    'auth_confirm_password',
    'auth_multiple_confirm_password_not_empty',
  )
  /**
   * The order matters: a submit marks the first empty box, and reads the texts as old, new and
   * repeated.
   */
  readonly boxes = [this.old, this.newFirst, this.newSecond]

  private readonly _request = oneAtATime()

  get isLoading() {
    return this._request.busy
  }

  override onInit() {
    // Checks each input at once when it changes. If the check ran later, it would clear the error that the submit
    // button has just set.
    for (const box of this.boxes)
      this.watch(
        () => [box.field.text, box.field.focused],
        () => this._validate(box),
        { flush: 'sync' },
      )
  }

  private _validate(box: ModifyPasswordBox) {
    const { newFirst, newSecond } = this
    const [password, repeated] = [newFirst.field.text, newSecond.field.text]
    box.error = ''
    // An empty input gets no error while typing; only a submit complains about it.
    if (box === newFirst && password) box.error = validateNewPasswordText(password)
    // A mismatch is shown at the second box, whichever of the two has changed. With "New123" and
    // "New1234", correcting the first to "New1234" clears the error at the second.
    if (box !== this.old && password && repeated)
      newSecond.error = password === repeated ? '' : 'auth_multiple_password_tow_different'
  }

  submitModifyPassword() {
    const { newFirst, newSecond } = this
    const empty = this.boxes.find(({ field }) => !field.text)
    if (empty) return void (empty.error = empty.whenEmpty)

    const [oldPassword, password, repeated] = this.boxes.map(({ field }) => field.text) as [
      string,
      string,
      string,
    ]
    // Reports one problem at a time. A weak password that is also repeated wrongly gets the
    // mismatch first.
    if (password !== repeated) newSecond.error = 'auth_multiple_password_tow_different'
    else if (validateNewPasswordText(password)) newFirst.error = validateNewPasswordText(password)
    else if (password === oldPassword) KxToastWidget.showWarning('auth_multiple_password_not_same')
    else void this._requestModify(oldPassword, password)
  }

  private _requestModify(oldPassword: string, password: string) {
    return this._request(() =>
      attempt({
        key: 'change password',
        async send() {
          const { code, message } = await UserRepository.modifyPasswordFromOld(oldPassword, password)
          // A refusal arrives as an ordinary answer with another code. Throwing keeps `onDone`
          // from running, which would empty the fields. An empty message counts as none.
          if (code !== 0) throw new NotSuccessException(code, message || 'auth_old_password_wrong')
        },
        // No `isDone`: it would have to try the new password, and some servers lock an account after a few wrong ones.
        untold: 'auth_password_untold',
        onDone: () => {
          KxToastWidget.showSuccess('auth_password_updated')
          // Clearing runs the checks at once. The new password goes before its repetition, and an
          // empty one isn't compared, so no mismatch is left behind.
          for (const { field } of this.boxes) field.clear()
        },
      }),
    )
  }
}
