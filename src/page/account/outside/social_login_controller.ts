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
import { mayBeSent } from '../form/checked_field'
import { logIn, logInHere, openSession } from '../session/log_in'
import { openAccount } from '../session/open_account'

declare module '@/kernel/locator' {
  interface Controllers {
    SocialLoginController: SocialLoginController
  }
}

export type TriType = 'google' | 'telegram'

const BANNED = [AnswerCode.banned, 10010008]
const isObject = (json: unknown) => typeof json === 'object' && json !== null && !Array.isArray(json)

/** What the player has left the app for. It lies sealed, as do all keys that begin like this. */
const LEFT_FOR = sealed('token_outside_login')
/** As long as another service may take to let him in. */
const LOGIN_LIMIT = 10 * 60_000

/** Without a name, the outside account has no player yet. */
const userIn = ({ code, data }: ResponseModel) =>
  code === 0 && isObject(data.data) ? UserModel.fromJson(data.data) : null

/** The operator's site that logs players in at other services. */
export const loginSite = () =>
  `${settings.server.startsWith('http:') ? 'http' : 'https'}://login.${ApiUrls.baseDomainUrl}`

/** What the login site hands back in the link's "p"; null when it cannot be read. */
function answerOf(link: string) {
  try {
    const answer = readJson(new URLSearchParams(link.slice(link.indexOf('?'))).get('p') ?? '')
    return isObject(answer) ? (answer as Record<string, unknown>) : null
  } catch {
    return null
  }
}

/** Logs in with an account of another service: the device's browser does it, and a link leads back. */
export class SocialLoginController extends Controller {
  triType: TriType = 'google'
  /** JSON for the login site. */
  triPartiteConfig = ''
  /** Stands for an outside account that has no player yet. */
  tripartiteCode = ''
  /** What the other service said of the player. */
  private _identity = ''

  private readonly _request = oneAtATime()
  private readonly _login = oneAtATime()
  /** Any app can open a link of ours: one answer counts for each login that the player began. */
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
   * Android may end the app while the player is at the other service. Then his answer starts it, and finds the login
   * page open again. Null when he didn't begin a login, or a while ago, or has come in another way since.
   */
  static afterRestart(): SocialLoginController | null {
    const { type, since } = KxSharedPrefsUtil.getJson<{ type: TriType; since: number }>(LEFT_FOR) ?? {}
    const age = Date.now() - (since ?? 0)
    void KxSharedPrefsUtil.remove(LEFT_FOR)
    if (!type || age < 0 || age > LOGIN_LIMIT || session.isLoggedIn) return null
    const { layer } = navigator.toNamed('/login')
    const social = locator.put('SocialLoginController', () => new SocialLoginController(), '', layer)
    social.triType = type
    social._isAnswerDue = true
    return social
  }

  private async _expect(isDue: boolean) {
    this._isAnswerDue = isDue
    // A browser keeps the tab open meanwhile.
    if (!isNative) return
    if (isDue) await KxSharedPrefsUtil.setJson(LEFT_FOR, { type: this.triType, since: Date.now() })
    else await KxSharedPrefsUtil.remove(LEFT_FOR)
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

  /** Opens the account that the outside one lacks, with what the player chose in a register form. */
  triPartRegister(register: RegisterController) {
    const isStillHere = watchPlace()
    return this._request(async () => {
      const { userNameController, passwordController } = register.forms.normal
      if (!(await mayBeSent([userNameController, passwordController])) || !isStillHere()) return
      const registration = this._registration(register)
      await openAccount({
        account: registration.username,
        names: [registration.username],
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
    // The invitation was read by the register page, from which the player may have come.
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
