import type { ChatUser } from '@/api/chat/chat_message_bean'
import { lengthText } from '@/common/dates/time_words'
import { navigator } from '@/kernel/navigator'

const LENGTHS: Readonly<Record<string, Parameters<typeof lengthText>>> = {
  1: [10, 'minute'],
  2: [1, 'hour'],
  3: [1, 'day'],
  4: [3, 'day'],
  5: [7, 'day'],
  6: [30, 'day'],
  7: [1, 'year'],
  8: [10, 'year'],
  9: [100, 'year'],
}

function nameOf(code: string) {
  const [count, unit] = LENGTHS[code] ?? []
  if (!count || !unit) return code
  return lengthText(count, unit).replace(/\s\p{Ll}/u, (letter) => letter.toUpperCase())
}

export class ChatMute {
  /**
   * Opens the dialog in which a manager mutes a player, or unmutes him. `timeTypes` lists the server's codes for the
   * durations of a mute that he can choose from ("1,2,3"). Resolves to `true` if the server has accepted the change.
   */
  static async showMuteDialog(mute: boolean, timeTypes: string, target: ChatUser) {
    const done = await navigator.dialog(() => import('./mute_dialog.vue'), {
      mute,
      timeTypes,
      target,
    })
    return done ?? false
  }

  /** The durations of a mute as options of a list; the values are the server's codes. */
  static mapString = (timeTypes: string) =>
    timeTypes.split(',').map((code) => ({ value: code, label: nameOf(code) }))

  /** The server's code for the duration of a mute, as a number. Unknown codes count as the shortest duration. */
  static timeTypeOf = (code: string) => (code in LENGTHS ? Number(code) : 1)
}
