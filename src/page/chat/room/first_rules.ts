import { readJson, writeJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { ChatTranslate } from '../translation/chat_translate'

function readers() {
  try {
    return readJson(KxSharedPrefsUtil.getString('user_ids') ?? '[]') as unknown[]
  } catch {
    return []
  }
}

/** Each player reads the rules once on a phone, and so does whoever comes without a name. */
export function showRulesOnce() {
  if (session.isLoggedIn) {
    const known = readers()
    if (known.includes(session.user.id)) return
    void KxSharedPrefsUtil.setString('user_ids', writeJson([...known, session.user.id]))
  } else {
    if (KxSharedPrefsUtil.getBool('isNotFirst')) return
    void KxSharedPrefsUtil.setBool('isNotFirst', true)
  }
  ChatTranslate.showChatBottomSheet(true)
}
