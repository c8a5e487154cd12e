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
import { AnswerCode } from '@/network/answer_code'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import type { LaunchState } from './launch_state'

const HISTORY = 'game_history'
const LONGEST = 51

export const NOT_FOUND = 'casino_game_not_found'

/** The error message for guests who open a game that needs a login. */
export const LOGIN_FIRST = 'casino_sports_login'

/** An error for a game that can't be played, although no request has failed. Code 0 leaves `resultCode` as it was. */
export const launchError = (message: string, code = 200) => new NotSuccessException(code, message)

/** Launches a game: gets the web address at which the player can play it. */
export abstract class LaunchController extends Controller {
  abstract readonly state: LaunchState
  readonly walletController = locator.find('WalletController')

  private _launches = 0

  /** Returns the slug of the game to launch. */
  protected abstract findSlug(): string | Promise<string>
  /** The preference that stores whether the player has closed the notice about the currency. */
  protected abstract readonly notice: string
  /** Chooses the currency and logs the player into the game. */
  protected abstract logIn(game: GameDetailBean): Promise<GameLoginBean>
  /** Sends further requests, for which the launch doesn't wait. */
  protected loadExtras(): Promise<unknown>[] {
    return []
  }

  /** Ignores the result of the current launch, because the player has left the game. */
  dropLaunch() {
    this._launches++
  }

  get gameId() {
    return this.state.gameDetail.baseId ?? 0
  }
  get walletCurrency() {
    return this.walletController.state.selectedCurrency.toUpperCase()
  }

  /** Launches the game, or launches it again. The result of an older launch is ignored. */
  async loadGameData() {
    const { state } = this
    const launch = ++this._launches
    const isNewest = () => launch === this._launches
    assign(state, { isLoading: true, isError: false, errorMessage: '', showGameToast: false })
    try {
      const slug = await this.findSlug()
      if (!isNewest()) return
      const game = await GameRepository.getGameDetail(slug)
      if (!isNewest()) return
      state.gameDetail = game
      if (game.baseId === 0) throw launchError(NOT_FOUND)
      inBackground(this.setGameHistoryData(), ...this.loadExtras())
      const gameLogin = await this.logIn(game)
      if (!isNewest()) return
      if (!gameLogin.url) throw launchError('')
      assign(state, { gameLogin, resultCode: 200, isLoading: false })
    } catch (error) {
      if (!isNewest()) return
      logger.log(LogLevel.w, `The game could not be launched: ${String(error)}`)
      state.errorMessage = this._explain(error)
      state.isError = true
      state.isLoading = false
    }
  }

  private _explain(error: unknown) {
    if (!(error instanceof NotSuccessException)) return NOT_FOUND
    if (error.code) this.state.resultCode = error.code
    if (error.code === AnswerCode.gameForbidden) {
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

  /** Returns the currencies of the game and of the wallet that pays for it. If they differ, shows a notice. */
  protected async chooseCurrency(game: GameDetailBean) {
    // Just after a login, the wallet may not have loaded yet. Without it, another wallet would pay for the game.
    if (!this.walletCurrency) await this.walletController.areaCurrency.getAreaBean()
    if (!this.walletCurrency) throw launchError('')
    const currency = await this.judgmentWalletFromThird(game)
    const wallet = this.walletCurrency
    if (currency !== wallet) this.getShowTopToast()
    return { currency, wallet }
  }

  protected gameConfig = ({ baseId, gameMerchantId }: GameDetailBean) =>
    GameRepository.gameConfig(baseId ?? 0, gameMerchantId ?? '', this.walletCurrency)

  /** The currency of the game: that of the player's country if the game accepts it, or else dollars or euros. */
  async judgmentWalletFromThird(game: GameDetailBean) {
    if (game.gameMerchantId === 'TZ') return 'PHP'
    const accepted = await this.gameConfig(game)
    const here = KxCountryData.localCountryCodes.filter(({ code }) => code === session.site.ipAreaCode)
    const wanted = [...here.map(({ currency }) => currency), 'USD', 'EUR']
    const currency = wanted.find((code) => accepted.includes(code))
    if (!currency) throw launchError('casino_game_load_error_10000001', 0)
    return currency
  }

  /** Shows the notice about the currency, unless the player has closed it before. */
  getShowTopToast() {
    this.state.showGameToast = KxSharedPrefsUtil.getBool(this.notice) ?? true
  }

  closeShowTopToast() {
    this.state.showGameToast = false
    void KxSharedPrefsUtil.setBool(this.notice, false)
  }

  /** Adds the game to the history on the device. After a guest has logged in, his history is uploaded. */
  async setGameHistoryData() {
    const id = String(this.gameId)
    const others = ((await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []).filter((other) => other !== id)
    await KxSharedPrefsUtil.setStringList(HISTORY, [...others, id].slice(-LONGEST))
  }
}
