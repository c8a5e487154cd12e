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

/**
 * The stored values that are deleted at logout, or when another player logs in. Values that `setUserCache()` stores
 * are kept, because their keys contain the player's id.
 */
const PLAYER_KEYS = [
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

/** The keys of stored identity forms that weren't submitted. Some of these keys end with the player's id or name. */
const DRAFT_KEYS = /^(KYC$|kyc_|walletKYCData)/

/** Restores, logs in, refreshes and logs out the player. */
export class UserService extends Controller {
  /** Called when the account of the logged-in player turns out to be banned. */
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

  /** Restores the player and the site's configuration from the last run. */
  initUser() {
    const stored = storedPlayer()
    if (stored) this.user = stored
    session.site = new RootRepository().loadHallPlatformCache(this.user.id) ?? session.site
    if (!stored) return
    this.sendAccessToken()
    this.after(1000, () => void this.fetchAccountInfo())
  }

  /**
   * Logs in the player that the server returned after a login or a registration. Resolves once he is stored on the
   * device.
   */
  async login(user: UserModel) {
    if (session.isLoggedIn && user.id !== this.user.id) this._forget()
    this.user = user
    this.sendAccessToken()
    void this.fetchAccountInfo()
    // Starts all writes at once. If the player logs out right afterwards, the logout then deletes all of these
    // values.
    await Promise.all([
      this._store(),
      KxSharedPrefsUtil.setString(sealed('token'), user.token),
      KxSharedPrefsUtil.setString('areaCode', user.areaCode),
    ])
  }

  /** Reloads the player's record. Returns whether the server answered while the same player was still logged in. */
  async fetchAccountInfo(): Promise<boolean> {
    const { id, token } = this.user
    if (id < 1) return false
    try {
      const { code, data } = await UserRepository.fetchAccountInfo()
      // Ignores the response if the player has logged out meanwhile, or if another player has logged in.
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

  /** Logs out on this device only: the caller logs out on the server and opens the next page. */
  logout() {
    void WebSocketManager.instace.sendAccessToken({})
    WebSocketManager.instace.disconnect()
    WebSocketManager.instace.init()
    this.user = new UserModel()
    this._forget()
  }

  private _forget() {
    const drafts = KxSharedPrefsUtil.keys().filter((key) => DRAFT_KEYS.test(key))
    for (const key of [...PLAYER_KEYS, ...drafts]) void KxSharedPrefsUtil.remove(key)
    resetPlayer()
  }

  /** Uploads the list of games that were played as a guest, and then deletes it from the device. */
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
