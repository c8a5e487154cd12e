import type { GameDetailBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { noteFavourite } from '@/api/lobby/favourite_game_ids'
import { ReportEvent } from '@/api/report/report_event'
import { KxCountryData } from '@/common/countries/kx_country_data'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, LogLevel, reportError } from '@/kernel/logger'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest, single } from '@/kernel/requests'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { session } from '@/session/session'
import { GameState } from './game_state'

declare module '@/kernel/locator' {
  interface Controllers {
    GameController: GameController
  }
}

const HISTORY = 'game_history'
const LONGEST = 51
const NOTICE = 'showGameToast'

const BLOCKED = 10041008
const BLOCKED_TEXT =
  'Sorry, your account cannot currently do this. Please contact Live support for further assistance.'

/** No request has failed, and yet the game cannot be played. */
const hindrance = (message: string) => new NotSuccessException(200, message)

/** One opened game: the way to its launch address, and what the player does around it. */
export class GameController extends Controller {
  readonly state = new GameState()
  readonly walletController = locator.find('WalletController')
  /** What a guest has tapped, to be done after the login. */
  pendingCollect = false
  pendingRealPlay = false

  private readonly _newest = latest()
  private readonly _collecting = single()

  constructor(slug: string, isDemo: boolean) {
    super()
    Object.assign(this.state, { slug, isDemo })
  }

  override onInit() {
    EventBusUtils.listen({ login: () => this._loggedIn() })
    return this.loadGameData()
  }

  override onClose() {
    // Nobody waits for the game any more, nor wants to hear that it failed.
    this._newest.drop()
    EventBusUtils.fire('refresh-money')
  }

  private _loggedIn() {
    if (this.pendingRealPlay) this.realPlaySeleted()
    if (this.pendingCollect) void this.collectSeleted()
    this.pendingRealPlay = this.pendingCollect = false
  }

  get gameId() {
    return this.state.gameDetail.baseId ?? 0
  }
  get walletCurrency() {
    return this.walletController.state.selectedCurrency.toUpperCase()
  }

  // The launch

  /** Launches the game, or launches it anew; an older launch that is still on its way counts no more. */
  async loadGameData() {
    const { state } = this
    state.isLoading = true
    state.isError = false
    try {
      await this._newest(this._launch(state.isDemo), (gameLogin) => {
        Object.assign(state, { gameLogin, resultCode: 200, isLoading: false })
      })
    } catch (error) {
      logger.log(LogLevel.w, `The game could not be launched: ${String(error)}`)
      state.errorMessage = this._explain(error)
      state.isError = true
      state.isLoading = false
    }
  }

  private async _launch(isDemo: boolean) {
    const game = await GameRepository.getGameDetail(this.state.slug)
    this.state.gameDetail = game
    if (game.baseId === 0) throw hindrance('Game not found')
    this._start(this.setGameHistoryData(), this.checkJackpotGame(), this.getPlayerGameStatus())

    const isReal = session.isLoggedIn && !isDemo
    const isOwn = game.gameMerchantId === 'KX'
    if (isReal && isOwn) throw hindrance('Stay Tuned')
    // Just after a login it has not come yet, and the game would be paid from another wallet.
    if (isReal && !this.walletCurrency)
      await this.walletController.areaCurrency.getAreaBean().catch(reportError)
    const currency = await (isReal ? this.judgmentWalletFromThird(game) : this.judgmentWallet(game))
    const wallet = this.walletCurrency || currency
    if (isReal && currency !== wallet) this.getShowTopToast()

    const isReady = await GameRepository.gameStatusCheck(currency, this.gameId, isDemo, wallet)
    if (!isReady && !isOwn) throw hindrance('No Result')
    const login = await GameRepository.getGameLogin(currency, this.gameId, isDemo, wallet)
    if (!login.url) throw hindrance('')
    return login
  }

  private _explain(error: unknown) {
    if (!(error instanceof NotSuccessException)) return 'Game not found'
    this.state.resultCode = error.code
    if (error.code === BLOCKED) {
      KxToastWidget.showError(BLOCKED_TEXT)
      return ''
    }
    const { networkError } = NetworkErrorType
    if (error.code === networkError.code) {
      KxToastWidget.showWarning(networkError.translatedMessage)
      return 'NetworkError'
    }
    return error.message || 'Failed to load tripartite game'
  }

  /** The game is played while these are on their way; what fails leaves everything as it was. */
  private _start(...calls: Promise<unknown>[]) {
    for (const call of calls) call.catch((error) => logger.log(LogLevel.w, String(error)))
  }

  // The currency that the game is played in

  private _gameConfig = ({ gameMerchantId }: GameDetailBean) =>
    GameRepository.gameConfig(this.gameId, gameMerchantId ?? '', this.walletCurrency)

  /** For play money. */
  async judgmentWallet(game: GameDetailBean) {
    const [first] = await this._gameConfig(game)
    if (!first) throw new TypeError('The game has no currencies')
    return first
  }

  /** For real money: that of the country where the player is, or one that everybody knows. */
  async judgmentWalletFromThird(game: GameDetailBean) {
    if (game.gameMerchantId === 'TZ') return 'PHP'
    const accepted = await this._gameConfig(game)
    const here = KxCountryData.localCountryCodes.filter(({ code }) => code === session.site.ipAreaCode)
    const wanted = [...here.map(({ currency }) => currency), 'USD', 'EUR']
    const currency = wanted.find((code) => accepted.includes(code))
    if (!currency) throw hindrance('casino_game_load_error_10000001')
    return currency
  }

  /** Tells about the conversion, until the player has closed that notice once. */
  getShowTopToast() {
    this.state.showGameToast = KxSharedPrefsUtil.getBool(NOTICE) ?? true
  }

  closeShowTopToast() {
    this.state.showGameToast = false
    void KxSharedPrefsUtil.setBool(NOTICE, false)
  }

  // Beside the launch

  async checkJackpotGame() {
    this.state.isJackpotGame = await GameRepository.checkIsJackpotGame(this.gameId)
  }

  async getPlayerGameStatus() {
    if (session.isLoggedIn)
      this.state.isCollect = await GameRepository.getPlayerGameStatus(this.gameId, session.user.id)
  }

  /** Notes the game for the player's account, which may be opened later. */
  async setGameHistoryData() {
    const id = String(this.gameId)
    const others = ((await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []).filter((other) => other !== id)
    await KxSharedPrefsUtil.setStringList(HISTORY, [...others, id].slice(-LONGEST))
  }

  // The player's taps

  async collectSeleted() {
    const { state, gameId } = this
    if (!session.isLoggedIn) {
      this.pendingCollect = true
      return void navigator.toNamed('/login')
    }
    const added = !state.isCollect
    void ReportEvent.submit('collect_click', {
      arg: { favorite_entrance: 'game_navigation', game_id: String(gameId), is_collect: added },
    })
    await this._collecting(async () => {
      try {
        await GameRepository.enableCollect(gameId, added ? 1 : 0, session.user.id)
      } catch {
        return KxToastWidget.showError('Operation failure')
      }
      state.isCollect = added
      noteFavourite(gameId, added)
      KxToastWidget.showSuccess('Successful operation')
    })
  }

  collectJackport() {
    navigator.sheet(() => import('./game_jackpot.vue'), { gameId: this.gameId })
  }

  walletSeleted() {
    HomeReportEvent.walletClick('game_home')
    navigator.toNamed('/wallet')
  }

  realPlaySeleted() {
    if (!session.isLoggedIn) {
      this.pendingRealPlay = true
      return void navigator.toNamed('/login')
    }
    this.state.isDemo = false
    void this.loadGameData()
  }
}
