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

/** Shows the chat rules once to each player who uses this phone, and once to guests. */
export async function showRulesOnce() {
  if (areKnown()) return
  const chat = navigator.top
  // Loads the sheet before opening it, so that no empty sheet covers the room meanwhile.
  await import('../translation/chat_rules.vue')
  // If the player has left the chat meanwhile, he sees the rules on his next visit.
  if (navigator.top !== chat || areKnown()) return
  remember()
  ChatTranslate.showChatBottomSheet(true)
}
