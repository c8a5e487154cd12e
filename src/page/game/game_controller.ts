import { assign } from '@/kernel/assign'
import type { GameDetailBean } from '@/api/game/game_beans'
import { GameRepository } from '@/api/game/game_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { isFavouriteGame, setFavourite } from '@/api/lobby/favourite_game_ids'
import { ReportEvent } from '@/api/report/report_event'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { navigator } from '@/kernel/navigator'
import { latest } from '@/kernel/requests'
import { askBriefly, CONTENT_LIMIT } from '@/network/attempt'
import { session } from '@/session/session'
import { GameState } from './game_state'
import { launchError, LaunchController } from './launch/launch_controller'
import { GameMenu } from './menu/game_menu'

declare module '@/kernel/locator' {
  interface Controllers {
    GameController: GameController
  }
}

/** An open game: launches it, and handles the buttons around it. */
export class GameController extends LaunchController {
  readonly state = new GameState()
  readonly menu = this.part(new GameMenu(this))
  /** Whether a guest has tapped the button for favourites, or for real money. The tap takes effect after his login. */
  pendingCollect = false
  pendingRealPlay = false

  protected readonly notice = 'showGameToast'
  private readonly _newestStatus = latest()

  constructor(slug: string, isDemo: boolean) {
    super()
    assign(this.state, { slug, isDemo })
  }

  protected findSlug() {
    return this.state.slug
  }

  override async onInit() {
    EventBusUtils.listen({ login: () => this._onLogin() })
    // A guest's tap on a button takes effect after his login. If he returns without one, forgets the tap.
    this.watch(
      () => navigator.top?.name === '/game',
      (isBack) => isBack && !session.isLoggedIn && this._forgetPending(),
    )
    // Updates the heart that marks the open game as a favourite: the player can also change that in the menu's list.
    this.watch(
      () => isFavouriteGame(this.state.gameDetail),
      (isFavourite) => (this.state.isCollect = isFavourite ?? this.state.isCollect),
    )
    await this.loadGameData()
  }

  override onClose() {
    this.dropLaunch()
    EventBusUtils.fire('refresh-money')
  }

  private _onLogin() {
    if (this.pendingRealPlay) this.realPlaySeleted()
    if (this.pendingCollect) void this.collectSeleted()
    this._forgetPending()
  }

  private _forgetPending() {
    this.pendingRealPlay = this.pendingCollect = false
  }

  override async loadGameData() {
    await super.loadGameData()
    if (this.state.errorMessage !== 'NetworkError') void this.menu.load()
  }

  protected override loadExtras() {
    const extras = [this.checkJackpotGame(), this.getPlayerGameStatus()]
    void askBriefly(Promise.allSettled(extras), CONTENT_LIMIT).then(() => (this.state.hasButtons = true))
    return extras
  }

  protected async logIn(game: GameDetailBean) {
    const { isDemo } = this.state
    const isReal = session.isLoggedIn && !isDemo
    const isOwn = game.gameMerchantId === 'KX'
    if (isReal && isOwn) throw launchError('spins_stay_tuned', 0)
    const { currency, wallet } = await (isReal ? this.chooseCurrency(game) : this.judgmentWallet(game))
    const refusal = await GameRepository.gameStatusCheck(currency, this.gameId, isDemo, wallet)
    if (refusal && !isOwn) throw refusal
    return GameRepository.getGameLogin(currency, this.gameId, isDemo, wallet)
  }

  /** The currency for play money: the first one that the game accepts. */
  async judgmentWallet(game: GameDetailBean) {
    const [first] = await this.gameConfig(game)
    if (!first) throw new TypeError('The game has no currencies')
    return { currency: first, wallet: this.walletCurrency || first }
  }

  override getShowTopToast() {
    super.getShowTopToast()
    this.menu.getShowRedCount()
  }

  async checkJackpotGame() {
    this.state.isJackpotGame = await GameRepository.checkIsJackpotGame(this.gameId)
  }

  async getPlayerGameStatus() {
    if (!session.isLoggedIn) return
    const status = GameRepository.getPlayerGameStatus(this.gameId, session.user.id)
    await this._newestStatus(status, (isFavourite) => (this.state.isCollect = isFavourite))
  }

  async collectSeleted() {
    const { state, gameId } = this
    if (!session.isLoggedIn) {
      this.pendingCollect = true
      return void navigator.toNamed('/login')
    }
    const wanted = !state.isCollect
    void ReportEvent.submit('collect_click', {
      arg: { favorite_entrance: 'game_navigation', game_id: String(gameId), is_collect: wanted },
    })
    // Ignores a pending answer that says whether the game is a favourite: it may be older than the tap.
    this._newestStatus.drop()
    state.isCollect = wanted
    try {
      if (await setFavourite({ baseId: gameId }, wanted)) KxToastWidget.showSuccess('Successful operation')
    } catch {
      // The player may have tapped several times, and the server may have accepted the first change.
      state.isCollect = isFavouriteGame({ baseId: gameId }) ?? !wanted
      KxToastWidget.showError('Operation failure')
    }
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
    this.menu.close()
    void this.loadGameData()
  }
}
