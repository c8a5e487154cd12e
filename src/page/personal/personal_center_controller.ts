import { PersonalCenterEntity } from '@/api/personal/personal_center_entity'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { ViewState } from '@/common/status/view_state'
import { Controller } from '@/kernel/controller'
import { readJson, writeJson } from '@/kernel/json'
import { reportError } from '@/kernel/logger'
import { locator } from '@/kernel/locator'
import { type Layer, navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { latest } from '@/kernel/requests'
import { type InAppRouteListener, InAppNavigatorObserver } from '@/kernel/route_observer'
import { onConnections } from '@/platform/connectivity'
import { session } from '@/session/session'
import { PlayerGames } from './games/player_games'

declare module '@/kernel/locator' {
  interface Controllers {
    PersonalCenterLogic: PersonalCenterLogic
  }
}

const GAMES = 'PersonalCenterLogic_gameEntity'

function read(stored: string | null | undefined) {
  try {
    return stored ? PersonalCenterEntity.fromJson(readJson(stored)) : null
  } catch (error) {
    reportError(error)
    return null
  }
}

/** The player's own profile. What was seen the last time shows until the server has answered. */
export class PersonalCenterLogic extends Controller implements InAppRouteListener {
  entity = read(KxSharedPrefsUtil.getString('personal_center_data'))
  status = this.entity ? ViewState.idle : ViewState.initializing
  readonly games = this.part(new PlayerGames())

  private readonly _user = locator.find('UserService')
  private readonly _newest = latest()

  override onInit() {
    const { _instance: routes } = InAppNavigatorObserver
    routes.listeners.push(this)
    this.own(() => routes.removeListener(this))
    onConnections(([first]) => {
      const isMissing = [this.status, this.games.viewState].includes(ViewState.error)
      if (first !== 'none' && isMissing) this.fetchPersonalCenterData()
    })

    const games = read(this._user.getUserCache(GAMES))
    if (games) this.games.show(games)
    this.fetchPersonalCenterData()
  }

  /** Whatever the player has done elsewhere may have changed something here. */
  didInAppRoutePop(_route: Layer, previous: Layer | null) {
    if (previous?.name !== '/PERSONAL_CENTER_PAGE' || !session.isLoggedIn) return
    this.fetchPersonalCenterData()
    if (locator.isRegistered('VipController')) locator.find('VipController').load()
  }

  fetchPersonalCenterData() {
    void this._loadProfile()
    void this.loadGames()
  }

  private async _loadProfile() {
    if (!this.entity) this.status = ViewState.busy
    try {
      await this._newest(PersonalCenterRepository.fetchPersonalCenter(true, session.user.id), (profile) => {
        this.entity = profile
        this.status = ViewState.idle
      })
    } catch {
      if (!this.entity) this.status = ViewState.error
    }
  }

  loadGames() {
    const { id } = session.user
    return this.games.load(async () => {
      const games = await PersonalCenterRepository.fetchGameInfoCenter(true, id)
      if (id === session.user.id) this._user.setUserCache(GAMES, writeJson(games.toJson()))
      return games
    })
  }

  async gotoEditeHeaderPage() {
    const chosen = await navigator.to<string>(() => import('./avatar/personal_edite_header_page.vue'))
    if (chosen && this.entity) this.entity.headImg = chosen
  }
}
