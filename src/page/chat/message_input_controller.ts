/*
 * Keeps track of whether the player is muted in the current room. The check runs at the start,
 * after a change of room and when a mute runs out; its answer sets `isBanned` and, for a running
 * mute, the timer for the next check.
 */
import { PersonalCenterRepository } from '@/api/personal/personal_center_repository'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { NotSuccessException } from '@/network/response'
import { session } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    MessageInputController: MessageInputController
  }
}

/** The input bar of the chat room. */
export class MessageInputController extends Controller {
  channelId: number
  /** The player is muted in this room. */
  isBanned = false

  private readonly _newest = latest()
  private _banTimer: (() => void) | undefined

  constructor(channelId: number) {
    super()
    this.channelId = channelId
  }

  override onInit() {
    void this.checkBanned()
  }

  switchChannel(channelId: number) {
    if (channelId === this.channelId) return
    this.channelId = channelId
    void this.checkBanned()
  }

  /** Asks how long the player stays muted, and asks again when that time is over. */
  async checkBanned() {
    if (!session.isLoggedIn) return this._setBanned(0)
    try {
      await this._newest(
        PersonalCenterRepository.playerMuteEndTime(this.channelId, session.user.username),
        (seconds) => this._setBanned(seconds),
      )
    } catch (error) {
      // A refusal with a code of zero or more lifts the mute. After any other error `isBanned`
      // stays as it was.
      if (error instanceof NotSuccessException && error.code >= 0) this._setBanned(0)
    }
  }

  // Stand-ins
  setTextReplaceAll(_text: string) {}
  onTextChanged(_text: string) {}
  editFocus(_on: boolean) {}
  async goTranslate(text: string) {
    return text
  }

  private _setBanned(seconds: number) {
    // Cancels the earlier timer first, or a mute from the previous answer would trigger a check of
    // its own. With 90 seconds left, the next check comes after 90,000 milliseconds.
    this._banTimer?.()
    this.isBanned = seconds > 0
    if (seconds > 0) this._banTimer = this.after(seconds * 1000, () => void this.checkBanned())
  }
}
