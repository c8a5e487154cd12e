/*
 * Opens a dialog for one bet, loaded on demand, and supplies its two actions: sharing passes the
 * bet's link to the chat, and playing closes the dialog before opening the game.
 */
import type { BetsRecords } from '@/api/personal/bets_entity'
import { PersonalUtil } from '@/common/dates/personal_util'
import { navigator } from '@/kernel/navigator'
import { chatShareTap } from '@/page/chat/share/chat_bottom_share'
import { toGame } from '@/page/game/to_game'

export function showBet(record: BetsRecords) {
  const { layer } = navigator.dialog(() => import('./kx_bets_share.vue'), {
    record,
    onShare: () => chatShareTap(PersonalUtil.betShareLink(record)),
    onPlay() {
      layer.close()
      void toGame(record.slug, false)
    },
  })
}
