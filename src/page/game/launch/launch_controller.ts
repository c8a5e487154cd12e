import { assign } from '@/kernel/assign'
import type { GameDetailBean, GameLoginBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { KxCountryData } from '@/common/countries/kx_country_data'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { logger, LogLevel } from '@/kernel/logger'
import { inBackground } from '@/kernel/requests'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import type { LaunchState } from './launch_state'

const HISTORY = 'game_history'
const LONGEST = 51

export const NOT_FOUND = 'casino_game_not_found'
const BLOCKED = 10041008

/** What keeps a guest from games that are for players only. */
export const LOGIN_FIRST = 'casino_sports_login'

/** No request has failed, and yet the game cannot be played. Without a code, the one of the last launch stays. */
export const hindrance = (message: string, code = 200) => new NotSuccessException(code, message)

/** The way from a game's slug to the address that it is played at. */
export abstract class LaunchController extends Controller {
  abstract readonly state: LaunchState
  readonly walletController = locator.find('WalletController')

  private _launches = 0

  /** Which game it is now. */
  protected abstract findSlug(): string | Promise<string>
  /** The preference that keeps whether the player has closed the notice about the conversion. */
  protected abstract readonly notice: string
  /** Chooses the currency and logs the player into the game. */
  protected abstract logIn(game: GameDetailBean): Promise<GameLoginBean>
  /** What may come while the game is played already. */
  protected besides(): Promise<unknown>[] {
    return []
  }

  /** Nobody waits for the game any more, nor wants to hear that it failed. */
  dropLaunch() {
    this._launches++
  }

  get gameId() {
    return this.state.gameDetail.baseId ?? 0
  }
  get walletCurrency() {
    return this.walletController.state.selectedCurrency.toUpperCase()
  }

  /** Launches the game, or launches it anew; an older launch that is still on its way counts no more. */
  async loadGameData() {
    const { state } = this
    const launch = ++this._launches
    const counts = () => launch === this._launches
    assign(state, { isLoading: true, isError: false, errorMessage: '', showGameToast: false })
    try {
      const slug = await this.findSlug()
      if (!counts()) return
      const game = await GameRepository.getGameDetail(slug)
      if (!counts()) return
      state.gameDetail = game
      if (game.baseId === 0) throw hindrance(NOT_FOUND)
      inBackground(this.setGameHistoryData(), ...this.besides())
      const gameLogin = await this.logIn(game)
      if (!counts()) return
      if (!gameLogin.url) throw hindrance('')
      assign(state, { gameLogin, resultCode: 200, isLoading: false })
    } catch (error) {
      if (!counts()) return
      logger.log(LogLevel.w, `The game could not be launched: ${String(error)}`)
      state.errorMessage = this._explain(error)
      state.isError = true
      state.isLoading = false
    }
  }

  private _explain(error: unknown) {
    if (!(error instanceof NotSuccessException)) return NOT_FOUND
    if (error.code) this.state.resultCode = error.code
    if (error.code === BLOCKED) {
      KxToastWidget.showError('casino_account_blocked')
      return ''
    }
    const { networkError } = NetworkErrorType
    if (error.code === networkError.code) {
      KxToastWidget.showWarning(networkError.translatedMessage)
      return 'NetworkError'
    }
    return error.message || 'Failed to load tripartite game'
  }

  /** For real money: the game's currency, and that of the wallet that pays. The player hears when they differ. */
  protected async chooseCurrency(game: GameDetailBean) {
    // Just after a login it has not come yet, and the game would be paid from another wallet.
    if (!this.walletCurrency) await this.walletController.areaCurrency.getAreaBean()
    if (!this.walletCurrency) throw hindrance('')
    const currency = await this.judgmentWalletFromThird(game)
    const wallet = this.walletCurrency
    if (currency !== wallet) this.getShowTopToast()
    return { currency, wallet }
  }

  protected gameConfig = ({ baseId, gameMerchantId }: GameDetailBean) =>
    GameRepository.gameConfig(baseId ?? 0, gameMerchantId ?? '', this.walletCurrency)

  /** The currency of the country where the player is, or one that everybody knows. */
  async judgmentWalletFromThird(game: GameDetailBean) {
    if (game.gameMerchantId === 'TZ') return 'PHP'
    const accepted = await this.gameConfig(game)
    const here = KxCountryData.localCountryCodes.filter(({ code }) => code === session.site.ipAreaCode)
    const wanted = [...here.map(({ currency }) => currency), 'USD', 'EUR']
    const currency = wanted.find((code) => accepted.includes(code))
    if (!currency) throw hindrance('casino_game_load_error_10000001', 0)
    return currency
  }

  /** Tells about the conversion, until the player has closed that notice once. */
  getShowTopToast() {
    this.state.showGameToast = KxSharedPrefsUtil.getBool(this.notice) ?? true
  }

  closeShowTopToast() {
    this.state.showGameToast = false
    void KxSharedPrefsUtil.setBool(this.notice, false)
  }

  /** Notes the game for the player's account, which may be opened later. */
  async setGameHistoryData() {
    const id = String(this.gameId)
    const others = ((await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []).filter((other) => other !== id)
    await KxSharedPrefsUtil.setStringList(HISTORY, [...others, id].slice(-LONGEST))
  }
}
