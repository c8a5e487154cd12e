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

/** The account page, with the player's login id, e-mail address and phone number. */
export class AccountVerifyController extends Controller {
  viewState = ViewState.initializing
  readonly email = this.part(new EmailContact())
  readonly phone = this.part(new PhoneContact())

  override onReady() {
    return this.load()
  }
  /** Reloads the account. The player's inputs stay. */
  override async onReturn() {
    if (this.viewState === ViewState.idle) await locator.find('UserService').fetchAccountInfo()
  }

  /** The login id; empty if the player has registered without one. */
  get accountName() {
    const { accountType, accountName } = session.user
    return accountType === 'normal' ? accountName : ''
  }
  get contacts(): Contact[] {
    const isShown = bindableContacts()
    return [this.email, this.phone].filter(({ type }) => isShown[type])
  }

  /** Loads the account. If the page has rows already, they stay while it loads. */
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
    // After the first save, opens the dialog for the one-time code, unless the player is typing or has left the page.
    if (isFirst && !contact.isVerified && !isTyping && isStillHere()) await this.verify(contact)
  }

  /** Opens the dialog for the one-time code that is sent to the saved e-mail address or phone number. */
  async verify({ type, saved }: Contact) {
    const { mobileArea, areaCode } = session.user
    await AccountVerifyDialog.show({ scene: 'verify', type, account: saved, mobileArea, areaCode })
    await this.load()
  }

  /** Logs out on this phone at once, and at the server as soon as there is a connection. */
  logout() {
    const { token } = session.user
    logOut()
    void endSession(token)
  }
}
