import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { endApp } from '@/platform/lifecycle'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'

/** In a browser, whoever logs in or out in one tab does so in all. */
export function keepOnePlayer() {
  KxSharedPrefsUtil.onElsewhere = (key) => {
    if (key !== 'user_data') return
    const player = KxSharedPrefsUtil.getJson(key, (json) => UserModel.fromJson(json)) ?? new UserModel()
    if (player.token === session.user.token) session.user.updateFromJson(player)
    // Nothing of the one before may stay.
    else void endApp()
  }
}
