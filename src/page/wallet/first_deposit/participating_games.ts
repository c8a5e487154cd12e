import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { TaskConfig } from '@/api/bonus/task_config'
import { listed } from '@/common/texts/string_utils'
import { locator } from '@/kernel/locator'
import { tr } from '@/translation/message'

const CASINO = '1'
const MOST_PROVIDERS = 10

/**
 * Returns the names of the game categories or game providers whose bets count for the bonus, such as "Casino". Empty if
 * the bonus names single games instead.
 */
export async function participatingGames({ gameType, gameTypeIds }: TaskConfig): Promise<string> {
  const ids = gameTypeIds.map(String)
  switch (gameType) {
    case 1: {
      const kinds = [
        ids.includes(CASINO) && tr('common_casino'),
        ids.some((id) => id !== CASINO) && tr('common_sports'),
      ]
      return listed(kinds.filter((kind) => kind !== false))
    }
    case 2:
      return listed(await BonusRepository.getTagSlugBase(ids))
    case 3: {
      const providers = locator.find('HomeController').merchantList
      const names = ids.flatMap(
        (id) => providers.find(({ gameMerchantId }) => gameMerchantId === id)?.gameMerchantName ?? [],
      )
      return listed(names.slice(0, MOST_PROVIDERS))
    }
    case 4:
      return ''
    default:
      return tr('bonus_all_games')
  }
}
