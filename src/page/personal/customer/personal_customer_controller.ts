import { ChatUser } from '@/api/chat/chat_message_bean'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { setIgnored } from '@/api/chat/ignoring'
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { OneAnswer } from '@/common/status/one_answer'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { reportError } from '@/kernel/logger'
import { locator } from '@/kernel/locator'
import { navigator, type Routes } from '@/kernel/navigator'
import { latest, oneAtATime, sleep, TIME_TO_SEE } from '@/kernel/requests'
import { askBriefly } from '@/network/attempt'
import { kxErrorMessage } from '@/network/response'
import { withRetries } from '@/network/with_retries'
import { ChatMute } from '@/page/chat/mute/chat_mute'
import { openGiveTip } from '@/page/chat/shortcut/money/open_money'
import { session } from '@/session/session'
import { PlayerGames } from '../games/player_games'

declare module '@/kernel/locator' {
  interface Controllers {
    PersonalCustomerController: PersonalCustomerController
  }
}

const GLOBAL_CHANNEL = 999_999

/** The profile of another player, with actions to mute or ignore him, or to send him money. */
export class PersonalCustomerController extends Controller {
  readonly playerId: number
  readonly channelId: number
  /** Whether the viewer is a manager of the chat channel. */
  readonly isManage: boolean
  readonly profile = new OneAnswer(() => PersonalCenterRepository.fetchPersonalCenter(false, this.playerId))
  readonly games = this.part(
    new PlayerGames(() => PersonalCenterRepository.fetchGameInfoCenter(false, this.playerId)),
  )
  /** Whether this player is muted in the chat channel; `null` until that is known. */
  isForbid: boolean | null = null
  /** Whether the viewer ignores this player in chat; `null` until that is known. */
  isBlack: boolean | null = null
  readonly ignoring = oneAtATime()

  private readonly _newestIgnored = latest()

  constructor({ palyerId, chanenelId, isManage }: Routes['/personal_custom_page']) {
    super()
    this.playerId = Math.trunc(Number(palyerId)) || 0
    this.channelId = chanenelId ?? GLOBAL_CHANNEL
    this.isManage = isManage ?? false
  }

  override onInit() {
    this.profile.keptAs(`player ${this.playerId}`)
    this.games.keptAs(`games of player ${this.playerId}`)
    EventBusUtils.listen({ login: () => this._onLogin() })
    this._load()
  }
  override onReturn() {
    this._load()
  }

  private _onLogin() {
    // Guests ignore nobody. Whom the player ignores is unknown until it has loaded.
    this.isBlack = null
    this._load()
  }

  /** Whether this is the viewer's own profile, which he can open from a ranking, for example. */
  get isSelf() {
    return this.playerId === session.user.id
  }

  private _load() {
    void this.games.load()
    void this.loadProfile()
  }

  /** Loads the profile, then whether this player is muted or ignored. */
  async loadProfile() {
    const isLoaded = this.profile.load()
    // The next requests need only the name, which is known if the profile was open before.
    if (!this.profile.answer && !(await isLoaded)) return
    if (this.isSelf) return
    // If it can't be found out soon, the viewer must still be able to mute or ignore this player.
    const settled = (check: Promise<void>) => askBriefly(check).catch(reportError)
    if (this.isManage) void settled(this.checkMessageForbid()).then(() => (this.isForbid ??= false))
    void settled(this.checkIgnoreStatus()).then(() => (this.isBlack ??= false))
  }

  private get _name() {
    return this.profile.answer?.userName ?? ''
  }

  async checkMessageForbid() {
    const mutedFor = () => PersonalCenterRepository.playerMuteEndTime(this.channelId, this._name)
    this.isForbid = (await withRetries(mutedFor)) >= 1
  }

  async checkIgnoreStatus() {
    const ignored = session.isLoggedIn
      ? withRetries(() => ChatMessageRepository.checkIgnore(this._name))
      : Promise.resolve(false)
    await this._newestIgnored(ignored, (isIgnored) => (this.isBlack = isIgnored))
  }

  blackTap(ignores: boolean) {
    if (!session.isLoggedIn) return void navigator.toNamed('/login')
    void this.ignoring(async () => {
      await this._ignore(ignores)
      // The button now does the opposite, so a second tap must not count until the player has seen that.
      await sleep(TIME_TO_SEE)
    })
  }

  private _ignore(ignores: boolean) {
    this._newestIgnored.drop()
    return setIgnored(this._name, ignores, {
      onDone: () => {
        this.isBlack = ignores
        if (ignores && locator.isRegistered('ChatController'))
          locator.find('ChatController').removeMessagesOf(this._name)
        KxToastWidget.showSuccess(ignores ? 'user_black_list_add_success' : 'user_black_list_remove_success')
      },
      onRefused: (error) => KxToastWidget.customToastSocketMsg(kxErrorMessage(error)),
    })
  }

  coinsTap = () => openGiveTip(this.channelId, this._name)

  async messageTap() {
    const { timeTypes } = locator.find('ChatController').state.managerBean
    const user = new ChatUser({
      playerId: String(this.playerId),
      playerVipLevel: String(this.profile.answer?.vipLevel ?? 0),
      playerHeadImg: this.profile.answer?.headImg ?? null,
      playerUsername: this._name,
      isManage: false,
    })
    if (await ChatMute.showMuteDialog(!this.isForbid, timeTypes ?? '', user)) this.isForbid = !this.isForbid
  }
}
