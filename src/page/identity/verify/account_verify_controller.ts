import { bindableContacts } from '@/api/account/bindable_contacts'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { AccountVerifyDialog } from '@/page/account/account_verify/account_verify_dialog'
import { endSession, logOut } from '@/page/account/session/log_out'
import { session, watchPlace } from '@/session/session'
import { type Contact, EmailContact, PhoneContact } from './contact'

declare module '@/kernel/locator' {
  interface Controllers {
    AccountVerifyController: AccountVerifyController
  }
}

/** What stands for the player: a login id, an e-mail address, a phone number. */
export class AccountVerifyController extends Controller {
  viewState = ViewState.initializing
  readonly email = this.part(new EmailContact())
  readonly phone = this.part(new PhoneContact())

  override onReady() {
    return this.load()
  }
  /** What the player is typing stays. */
  override async onReturn() {
    if (this.viewState === ViewState.idle) await locator.find('UserService').fetchAccountInfo()
  }

  /** Only of players who log in with one. */
  get accountName() {
    const { accountType, accountName } = session.user
    return accountType === 'normal' ? accountName : ''
  }
  get contacts(): Contact[] {
    const isShown = bindableContacts()
    return [this.email, this.phone].filter(({ type }) => isShown[type])
  }

  /** Asks for the account; the rows stay meanwhile, once they are known. */
  async load() {
    const isKnown = this.viewState === ViewState.idle
    if (!isKnown) this.viewState = ViewState.busy
    const isAnswered = await locator.find('UserService').fetchAccountInfo()
    if (isAnswered) this.viewState = ViewState.idle
    else if (!isKnown) this.viewState = ViewState.error
  }

  async save(contact: Contact) {
    const isStillHere = watchPlace()
    const isFirst = await contact.save()
    const isTyping = this.contacts.some(({ field }) => field.focused)
    // The row has a button for it as well.
    if (isFirst && !contact.isVerified && !isTyping && isStillHere()) await this.verify(contact)
  }

  /** Has the player type the code that goes to the saved address or number. */
  async verify({ type, saved }: Contact) {
    const { mobileArea, areaCode } = session.user
    await AccountVerifyDialog.show({ scene: 'verify', type, account: saved, mobileArea, areaCode })
    await this.load()
  }

  /** At once on this phone, and on the server as soon as it can be told. */
  logout() {
    const { token } = session.user
    logOut()
    void endSession(token)
  }
}
