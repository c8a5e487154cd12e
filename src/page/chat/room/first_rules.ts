import { navigator } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { ChatTranslate } from '../translation/chat_translate'

const readers = () => KxSharedPrefsUtil.getJson<unknown[]>('user_ids') ?? []

const areKnown = () =>
  session.isLoggedIn ? readers().includes(session.user.id) : KxSharedPrefsUtil.getBool('isNotFirst')

function remember() {
  if (session.isLoggedIn) void KxSharedPrefsUtil.setJson('user_ids', [...readers(), session.user.id])
  else void KxSharedPrefsUtil.setBool('isNotFirst', true)
}

/** Each player reads the rules once on a phone, and so does whoever comes without a name. */
export async function showRulesOnce() {
  if (areKnown()) return
  const chat = navigator.top
  // The room shows that it loads: a sheet that does so, too, would only darken it.
  await import('../translation/chat_rules.vue')
  // The next visit shows them to a player who has gone on meanwhile.
  if (navigator.top !== chat || areKnown()) return
  remember()
  ChatTranslate.showChatBottomSheet(true)
}
