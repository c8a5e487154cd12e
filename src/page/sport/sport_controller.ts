/*
 * Holds the list of sports-bet providers and the name of the selected one, and turns that name
 * into a slug and a game login. Both open() and selectProvider() end in the inherited
 * loadGameData(). They differ in how the name is settled: open() only notes a wish, which
 * findSlug() resolves by loading the list first, while selectProvider() sets the name at once. A
 * logged-in player's choice is stored and preferred on a later load.
 */
import { assign } from '@/kernel/assign'
import type { GameDetailBean } from '@/api/game/game_beans'
import { SportRepository } from '@/api/game/sport_repository'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { shared } from '@/kernel/requests'
import { onPlayerReset, session } from '@/session/session'
import { launchError, LaunchController, LOGIN_FIRST, NOT_FOUND } from '../game/launch/launch_controller'
import { SportState } from './sport_state'

declare module '@/kernel/locator' {
  interface Controllers {
    SportController: SportController
  }
}

const CHOICE = 'sportName'
const DIGITAIN = 'Digitain Sport'
/** The slugs of the providers of sports bets, which are launched like games. */
const SLUGS = new Map([
  ['BTI Sport', 'bti-sport-game'],
  [DIGITAIN, 'digitain-sport-game'],
])

/** Loads the providers of sports bets, and launches the chosen one. */
export class SportController extends LaunchController {
  readonly repository = new SportRepository()
  readonly state = new SportState()
  protected readonly notice = 'showGameToast_sport'

  /** The provider to open as soon as the list has loaded; `null` after that. */
  private _wanted: string | null = null

  override onInit() {
    onPlayerReset(() => {
      this.dropLaunch()
      // Copies fresh values into the existing object, because `state` is readonly and views may
      // hold on to it.
      assign(this.state, new SportState())
    })
  }

  get providerName() {
    return this.state.selectedName
  }

  /** Opens the provider with this name, or else the most recently chosen one. */
  open(gameName: string) {
    this._wanted = gameName
    return this.loadGameData()
  }

  protected async findSlug() {
    // Compares with `null`, since an empty name from open() must load the list too.
    if (this._wanted !== null) await this.getSportList()
    const slug = SLUGS.get(this.providerName)
    if (!slug) throw launchError(NOT_FOUND)
    return slug
  }

  readonly getSportList = shared(async () => {
    const providers = await this.repository.getSportList()
    this.state.sportList = providers.sort((a, b) => (b.sort ?? 0) - (a.sort ?? 0))
    // An empty wish falls through to the stored choice, which counts only for a logged-in player.
    this._choose(this._wanted || (session.isLoggedIn && KxSharedPrefsUtil.getString(CHOICE)) || '')
    // Cleared only after a successful load, so that after a failure findSlug() asks for the list
    // again.
    this._wanted = null
  })

  private _choose(name: string) {
    const names = this.state.sportList.flatMap(({ tripartiteName }) => tripartiteName ?? [])
    const find = (wanted: string) => names.find((one) => one.toLowerCase() === wanted.toLowerCase())
    // Returns the list's own spelling: 'bti sport' selects 'BTI Sport', the exact key that `SLUGS`
    // needs. An empty list gives '', for which findSlug() throws.
    this.state.selectedName = find(name) ?? find(this.state.selectedName) ?? names[0] ?? ''
  }

  selectProvider(name: string) {
    this.state.selectedName = name
    if (session.isLoggedIn) void KxSharedPrefsUtil.setString(CHOICE, this.providerName)
    void this.loadGameData()
  }

  protected async logIn(game: GameDetailBean) {
    if (!session.isLoggedIn) throw launchError(LOGIN_FIRST)
    if (game.gameMerchantId === 'KX') throw launchError('spins_stay_tuned')
    const { currency, wallet } = await this.chooseCurrency(game)
    const gameId = game.baseId ?? 0
    const refusal = await this.repository.gameStatusCheck(currency, gameId, wallet)
    if (refusal) throw refusal
    return this.repository.getGameLogin(currency, gameId, wallet)
  }

  override getShowTopToast() {
    if (this.providerName !== DIGITAIN) super.getShowTopToast()
  }
}
