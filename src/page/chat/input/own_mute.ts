import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { NotSuccessException } from '@/network/response'
import { onPlayerReset, session } from '@/session/session'

/** Longer waits are split: a browser's timer can't run for more than 24 days, but a mute can last years. */
const LONGEST_WAIT = 86_400_000

/** Whether the player is muted in his current room. */
export class OwnMute extends Controller {
  isBanned = false

  private readonly _newest = latest()
  private _banTimer = () => {}

  constructor(private readonly _room: { readonly channelId: number }) {
    super()
  }

  override onInit() {
    onPlayerReset(() => {
      this._newest.drop()
      this.startBanTimer(0)
    })
  }

  async checkBanned() {
    const { isLoggedIn, user } = session
    const remaining = isLoggedIn
      ? PersonalCenterRepository.playerMuteEndTime(this._room.channelId, user.username)
      : Promise.resolve(0)
    try {
      await this._newest(remaining, (seconds) => this.startBanTimer(seconds))
    } catch (error) {
      // After a refusal, the player counts as not muted. Without an answer, for instance offline, nothing changes.
      if (!(error instanceof NotSuccessException && error.isOutcomeUnknown)) this.isBanned = false
    }
  }

  startBanTimer(seconds: number) {
    this._banTimer()
    this.isBanned = seconds > 0
    if (this.isBanned) this._waitUntil(Date.now() + seconds * 1000)
  }

  private _waitUntil(end: number) {
    const rest = end - Date.now()
    this._banTimer = this.after(Math.min(rest, LONGEST_WAIT), () => {
      if (rest > LONGEST_WAIT) return this._waitUntil(end)
      this.isBanned = false
      void this.checkBanned()
    })
  }
}
