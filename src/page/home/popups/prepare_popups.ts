import { type HomePopupBean, HomePopupSpecificInfo } from '@/api/home/home_popup_bean'
import { TurntableInfo } from '@/api/turntable/turntable_info'
import { KxImageCache } from '@/common/pictures/kx_image_cache'
import { readJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { reportError } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { withRetries } from '@/network/with_retries'
import { session } from '@/session/session'
import { isAd, kindOf, views } from './popup_kinds'

/** Returns the prize wheel. For a guest who has already won on this phone, it shows what he has won. */
function turntableOf({ specificInfo }: HomePopupBean) {
  const wheel = TurntableInfo.fromJson(specificInfo ?? {})
  const won = KxSharedPrefsUtil.getString('firstRandomAmount')
  if (session.isLoggedIn || !won || wheel.taskPushId <= 0) return wheel
  return TurntableInfo.fromJson({ ...specificInfo, times: 1, firstRandomAmount: won, bonusAmount: won })
}

const hasPrizes = ({ freeSpinRewardConfigVO: { freeRewardAmount, rewardConfigList } }: TurntableInfo) =>
  Number(freeRewardAmount) > 0 && rewardConfigList.length > 0

interface FirstDepositTask {
  detailList?: { rewardConfig?: string }[]
}

/** The highest bonus on the first deposit, in percent. */
async function offeredRatio() {
  const task: FirstDepositTask = await locator.find('WalletController').checkFirstDeposit()
  const config = readJson(task.detailList?.[0]?.rewardConfig || '{}') as {
    firstChargeRebateConfigList?: { bonusRatio?: number }[]
  }
  return Math.max(0, ...(config.firstChargeRebateConfigList ?? []).map(({ bonusRatio }) => bonusRatio ?? 0))
}

/** Loads the data that a pop-up lacks. Returns whether there is anything to show to this player. */
async function complete(popup: HomePopupBean): Promise<boolean> {
  switch (kindOf(popup)) {
    case 'ad':
    case 'site':
      return popup.isShowWithIsLogin(session.isLoggedIn)
    case 'wheel': {
      const wheel = turntableOf(popup)
      popup.specificInfo = wheel as object as Record<string, unknown>
      return hasPrizes(wheel)
    }
    case 'firstDeposit':
      try {
        if (popup.specificInfo instanceof HomePopupSpecificInfo)
          popup.specificInfo.bonusRatio ??= String(await withRetries(offeredRatio))
        return true
      } catch (error) {
        // The bonus failed to load. The pop-up would say "+0%", so it is skipped.
        reportError(error)
        return false
      }
    default:
      return false
  }
}

/** Returns the pop-ups for this player, with their views and pictures loaded, so that none opens empty. */
export async function preparePopups(popups: HomePopupBean[]): Promise<HomePopupBean[]> {
  const prepared: HomePopupBean[] = []
  for (const popup of popups) {
    if (!(await complete(popup))) continue
    await views[kindOf(popup)!]()
    const picture = isAd(popup) ? !prepared.some(isAd) && popup.mobileImg : popup.icon
    if (picture) await KxImageCache.preCacheImageAsyncWithUrl(picture)
    prepared.push(popup)
  }
  return prepared
}
