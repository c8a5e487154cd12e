import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { endApp } from '@/platform/lifecycle'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'

/** When the player logs in or out in one browser tab, the app's other tabs follow. */
export function keepOnePlayer() {
  KxSharedPrefsUtil.onElsewhere = (key) => {
    if (key !== 'user_data') return
    const player = KxSharedPrefsUtil.getJson(key, (json) => UserModel.fromJson(json)) ?? new UserModel()
    if (player.token === session.user.token) session.user.updateFromJson(player)
    // In a browser, `endApp()` reloads the page, so that no data of the previous player stays.
    else void endApp()
  }
}
