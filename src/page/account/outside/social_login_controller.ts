import { UserRepository } from '@/api/account/user_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { readJson, writeJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { oneAtATime } from '@/kernel/requests'
import { AnswerCode } from '@/network/answer_code'
import { ApiUrls } from '@/network/api_urls'
import type { ResponseModel } from '@/network/response'
import { openOutside } from '@/platform/launcher'
import { isNative } from '@/platform/native'
import { packageInfo } from '@/platform/package_info'
import { settings } from '@/platform/settings'
import { session, watchPlace } from '@/session/session'
import { UserModel } from '@/session/user_model'
import type { RegisterController } from '../register/register_controller'
import { KxBlacklistDialog } from '../session/kx_blacklist_dialog'
import { checkFields } from '../form/checked_field'
import { logIn, logInHere, openSession } from '../session/log_in'
import { openAccount } from '../session/open_account'

declare module '@/kernel/locator' {
  interface Controllers {
    SocialLoginController: SocialLoginController
  }
}

export type TriType = 'google' | 'telegram'

const BANNED = [AnswerCode.banned, AnswerCode.bannedOutsideLogin]
const isObject = (json: unknown) => typeof json === 'object' && json !== null && !Array.isArray(json)

/** Storage key for the service whose login page is open in the phone's browser. The value is stored encrypted. */
const PENDING_LOGIN = sealed('token_outside_login')
/** How long after its start a login can be continued if Android has closed the app in the meantime. */
const LOGIN_LIMIT = 10 * 60_000

/** The player in the server's answer to a login. If his `username` is empty, he has yet to register. */
const userIn = ({ code, data }: ResponseModel) =>
  code === 0 && isObject(data.data) ? UserModel.fromJson(data.data) : null

/** The address of the operator's site for logins with an account of another service, such as Google. */
export const loginSite = () =>
  `${settings.server.startsWith('http:') ? 'http' : 'https'}://login.${ApiUrls.baseDomainUrl}`

/** Reads the login site's answer from the link's parameter "p"; `null` if it is unreadable. */
function answerOf(link: string) {
  try {
    const answer = readJson(new URLSearchParams(link.slice(link.indexOf('?'))).get('p') ?? '')
    return isObject(answer) ? (answer as Record<string, unknown>) : null
  } catch {
    return null
  }
}

/** Logs in with an account of another service, in the phone's browser. A link leads back to the app. */
export class SocialLoginController extends Controller {
  triType: TriType = 'google'
  /** The settings that the login site needs, as JSON. */
  triPartiteConfig = ''
  /**
   * The server's code for a Google or Telegram account without a player. It is sent back when the player registers.
   */
  tripartiteCode = ''
  /** What the other service has returned about the player, as JSON. */
  private _identity = ''

  private readonly _request = oneAtATime()
  private readonly _login = oneAtATime()
  /**
   * Whether a login was started and its answer is still missing. All other answers are ignored, since any app can
   * open a link to this one.
   */
  private _isAnswerDue = false

  get isBusy() {
    return this._request.busy || this._login.busy
  }

  override onReady() {
    return this.getTriPartiteConfig()
  }
  override onClose() {
    void this._expect(false)
  }

  /**
   * Continues a login after Android has closed the app while the player was in the browser: reopens the login page.
   * Returns `null` if no login was started in the last 10 minutes, or if the player is logged in already.
   */
  static afterRestart(): SocialLoginController | null {
    const { type, since } = KxSharedPrefsUtil.getJson<{ type: TriType; since: number }>(PENDING_LOGIN) ?? {}
    const age = Date.now() - (since ?? 0)
    void KxSharedPrefsUtil.remove(PENDING_LOGIN)
    if (!type || age < 0 || age > LOGIN_LIMIT || session.isLoggedIn) return null
    const { layer } = navigator.toNamed('/login')
    const social = locator.put('SocialLoginController', () => new SocialLoginController(), '', layer)
    social.triType = type
    social._isAnswerDue = true
    return social
  }

  private async _expect(isDue: boolean) {
    this._isAnswerDue = isDue
    // In a browser, the app's tab stays open, so there is nothing to store.
    if (!isNative) return
    if (isDue) await KxSharedPrefsUtil.setJson(PENDING_LOGIN, { type: this.triType, since: Date.now() })
    else await KxSharedPrefsUtil.remove(PENDING_LOGIN)
  }

  async getTriPartiteConfig() {
    this.triPartiteConfig = writeJson(await UserRepository.triPartConfig())
  }

  googleTap() {
    this.triType = 'google'
    return this.openWebView()
  }
  telegramTap() {
    this.triType = 'telegram'
    return this.openWebView()
  }

  openWebView() {
    const isStillHere = watchPlace()
    return this._request(async () => {
      const hasConfig = () => this.triPartiteConfig.length > 4
      if (!hasConfig()) await this.getTriPartiteConfig()
      if (!isStillHere()) return
      if (!hasConfig()) return KxToastWidget.showError('popup_newWork_toast')
      const { packageName } = await packageInfo()
      const query = new URLSearchParams({ type: this.triType, config: this.triPartiteConfig, packageName })
      await this._expect(true)
      await openOutside(`${loginSite()}?${query}`)
    })
  }

  async handleIncomingLink(link: string) {
    if (!this._isAnswerDue || session.isLoggedIn) return
    const answer = answerOf(link)
    if (answer && !['telegram', 'google'].includes(answer.type as string)) return
    void this._expect(false)
    if (!isObject(answer?.loginInfo)) return KxToastWidget.showError('Third login parameter error')
    await this.getTriPartiteCode({
      type: this.triType,
      domain: loginSite(),
      loginInfo: writeJson(answer!.loginInfo),
    })
  }

  async getTriPartiteCode(request: { type: string; domain: string; loginInfo: string }) {
    this._identity = writeJson(request)
    await this._login(() =>
      logInHere(
        () => UserRepository.triPartLogin(this._identity),
        (answer) => {
          const { code, message, data } = answer
          const user = userIn(answer)
          if (user?.username) return logIn(data.data, 'registerShowSnackbar')
          if (user) {
            this.tripartiteCode = user.tripartiteCode
            navigator.toNamed('/tri_part_register_page')
          } else if (BANNED.includes(code)) KxBlacklistDialog.showLiveSupport()
          else KxToastWidget.showError(message ?? '')
        },
      ),
    )
  }

  /** Registers a player with his Google or Telegram account, and the name and password from a register form. */
  triPartRegister(register: RegisterController) {
    const isStillHere = watchPlace()
    return this._request(async () => {
      const form = register.forms.normal
      if (!(await register.waitForCountry(form))) return
      const isValid = await checkFields([form.userNameController, form.passwordController])
      if (!isValid || !isStillHere()) return
      const registration = this._registration(register)
      await openAccount({
        account: registration.username,
        userName: registration.username,
        register: () => UserRepository.userThirdRegister(registration),
        logIn: async () => {
          const answer = await openSession(UserRepository.triPartLogin(this._identity))
          return !!userIn(answer)?.username && answer
        },
        answered({ code, message, data }) {
          if (code === 0) logIn(data.data, 'registerShowSnackbar')
          else KxToastWidget.showError(message ?? '')
        },
      })
    })
  }

  private _registration(register: RegisterController) {
    const { forms, state } = register
    const form = forms.normal
    const { mobileArea = '', areaCode = state.ipAreaCode } = register.countryOf(form) ?? {}
    // If the player has come from the register page, uses the invitation that this page has read.
    const invited = locator.isRegistered('RegisterController')
      ? locator.find('RegisterController').state
      : state
    const { taskConfigId, taskId, ...invitation } = invited.invitation
    return {
      username: form.userNameController.text,
      password: form.passwordController.text,
      mobileArea: mobileArea.replace('+', ''),
      areaCode: areaCode.toUpperCase(),
      type: this.triType,
      tripartiteCode: this.tripartiteCode,
      ...invitation,
      otherParam: taskConfigId && taskId ? writeJson({ taskConfigId, taskId }) : undefined,
    }
  }
}
