import { GameRepository } from '@/api/game/game_repository'
import { RootRepository } from '@/api/root/root_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger } from '@/kernel/logger'
import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import { WebSocketManager } from '@/network/web_socket_manager'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { UserRepository } from './user_repository'

declare module '@/kernel/locator' {
  interface Controllers {
    UserService: UserService
  }
}

/** What the device keeps of a player, and forgets when the player changes. The caches of single players stay. */
const OF_THE_PLAYER = [
  'user_data',
  'token',
  'areaCode',
  'channelId',
  'onlineCount',
  'name',
  'personal_center_data',
  'Currency',
  'CurrencyType',
  'areaCurrency',
  'bonus_taskId',
  'showMessage',
  'sportName',
  'showGameToast_sport',
  'game_bean_history',
  'jackpot_my_draw_historys',
  'firstRandomAmount',
  'platformName',
]

/** Drafts of identity checks; some carry an id or a name in their key. */
const PAPERS = /^(KYC$|kyc_|walletKYCData)/

/** Restores, logs in, refreshes and logs out the player. */
export class UserService extends Controller {
  /** Tells a player who is logged in that the account has been banned. */
  static onBanned = () => {}

  get user() {
    return session.user
  }
  set user(user: UserModel) {
    session.user = user
  }

  override onInit() {
    EventBusUtils.listen({
      'app-onShow': () => {
        if (session.isLoggedIn) void this.fetchAccountInfo()
      },
    })
  }

  /** Brings back the player of the last run, and the site's configuration as it was then. */
  initUser() {
    const stored = storedPlayer()
    if (stored) this.user = stored
    session.site = new RootRepository().loadHallPlatformCache(this.user.id) ?? session.site
    if (!stored) return
    this.sendAccessToken()
    this.after(1000, () => void this.fetchAccountInfo())
  }

  /** Takes the record that the server answered a login or a registration with, until the device has kept it. */
  async login(user: UserModel) {
    if (session.isLoggedIn && user.id !== this.user.id) this._forget()
    this.user = user
    this.sendAccessToken()
    void this.fetchAccountInfo()
    // All are set at once, so that a logout in the meantime finds and removes them.
    await Promise.all([
      this._store(),
      KxSharedPrefsUtil.setString(sealed('token'), user.token),
      KxSharedPrefsUtil.setString('areaCode', user.areaCode),
    ])
  }

  /** Tells whether the server answered. */
  async fetchAccountInfo(): Promise<boolean> {
    const { id, token } = this.user
    if (id < 1) return false
    try {
      const { code, data } = await UserRepository.fetchAccountInfo()
      // Someone else plays by now, or nobody.
      if (this.user.token !== token) return false
      if (code === 0 && data.data) {
        this.user.updateFromJson(data.data)
        await this._store()
        if (this.user.status === 1) UserService.onBanned()
      }
      return true
    } catch (error) {
      logger.logs(`fetchAccountInfo error: ${String(error)}`)
      return false
    }
  }

  sendAccessToken() {
    const { token, id, username } = this.user
    void WebSocketManager.instace.sendAccessToken({ token, tid: 10, playId: id, username, language: 'en' })
  }

  /** Ends the session on this device; the caller tells the server and opens the next page. */
  logout() {
    void WebSocketManager.instace.sendAccessToken({})
    WebSocketManager.instace.disconnect()
    WebSocketManager.instace.init()
    this.user = new UserModel()
    this._forget()
  }

  private _forget() {
    const papers = KxSharedPrefsUtil.keys().filter((key) => PAPERS.test(key))
    for (const key of [...OF_THE_PLAYER, ...papers]) void KxSharedPrefsUtil.remove(key)
    resetPlayer()
  }

  /** Uploads which games were played before the player had an account. */
  async postAddRecent() {
    const games = await KxSharedPrefsUtil.getStringList('game_history')
    if (games?.length && (await GameRepository.postAddRecent(games.map(Number))))
      await KxSharedPrefsUtil.remove('game_history')
  }

  getInviteCode() {
    return this.user.inviteCode || session.site.shareCode || ''
  }

  setUserCache(key: string, value: unknown) {
    void KxSharedPrefsUtil.setJson(this._cacheKey(key), value)
  }
  getUserCache<T>(key: string, read?: (json: unknown) => T) {
    return KxSharedPrefsUtil.getJson(this._cacheKey(key), read)
  }
  private _cacheKey(key: string) {
    return `user_cache_${this.user.id}_${key}`
  }

  private _store() {
    return KxSharedPrefsUtil.setJson(sealed('user_data'), this.user)
  }
}

const storedPlayer = () => KxSharedPrefsUtil.getJson('user_data', (json) => UserModel.fromJson(json))
