/*
 * Holds the profile and the games of the logged-in player. When the page opens, stored answers are
 * shown first and both are then requested; a return to the page requests them again. PlayerGames
 * decides when the games are fetched, and this controller stores each answer for the next visit.
 */
import { PersonalCenterEntity } from '@/api/personal/personal_center_entity'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { OneAnswer } from '@/common/status/one_answer'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { PlayerGames } from './games/player_games'

declare module '@/kernel/locator' {
  interface Controllers {
    PersonalCenterLogic: PersonalCenterLogic
  }
}

const GAMES = 'PersonalCenterLogic_gameEntity'

const read = (json: unknown) => PersonalCenterEntity.fromJson(json)

/** The player's own profile. It shows the stored data of the last visit until the server has answered. */
export class PersonalCenterLogic extends Controller {
  readonly profile = new OneAnswer(() => PersonalCenterRepository.fetchPersonalCenter(true, session.user.id))
  readonly games = this.part(new PlayerGames(() => this._fetchGames()))

  private readonly _user = locator.find('UserService')

  override onInit() {
    const profile = KxSharedPrefsUtil.getJson('personal_center_data', read)
    if (profile) this.profile.show(profile)
    const games = this._user.getUserCache(GAMES, read)
    if (games) this.games.show(games)
    // Comes last, so that stored data is on the screen before the requests start.
    this._load()
  }

  /** Reloads, because the player may have changed something on another page. */
  override onReturn() {
    if (session.isLoggedIn) this._load()
  }

  private _load() {
    void this.profile.load()
    void this.games.load()
  }

  /**
   * One load may run this more than once: PlayerGames asks again if a star was changed while an
   * answer was on its way.
   */
  private async _fetchGames() {
    const { id } = session.user
    const games = await PersonalCenterRepository.fetchGameInfoCenter(true, id)
    // The player may have changed during the request. His games must not be stored as those of the
    // next player.
    if (id === session.user.id) this._user.setUserCache(GAMES, games)
    return games
  }

  /**
   * Waits for the picture page to close. A chosen picture goes straight into the shown profile,
   * without a reload; if none was chosen, nothing changes.
   */
  async gotoEditeHeaderPage() {
    const chosen = await navigator.to(() => import('./avatar/personal_edite_header_page.vue'))
    if (chosen && this.profile.answer) this.profile.answer.headImg = chosen
  }
}
