/*
 * Turns a promotion target into navigation. `goToPage` picks the destination by the target's kind
 * and takes the particulars from its details, which may be missing. Some kinds open a route, some
 * switch the tab of the root page, and one opens an address outside the app. The wallet and the
 * personal centre first ask a guest to log in, whereas a game with a demo opens for a guest
 * directly.
 */
import {
  type HomePopupBean,
  HomePopupPromotionEnum,
  type HomePopupSpecificInfo,
} from '@/api/home/home_popup_bean'
import { Tools } from '@/common/amounts/tools'
import { backThenToNamed } from '@/kernel/back_then'
import { readJson } from '@/kernel/json'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { askToLogIn } from '@/page/account/session/log_in'
import { RootTab } from '@/page/root/root_tab'
import { openOutside } from '@/platform/launcher'
import { session } from '@/session/session'
import { toGame } from '../game/to_game'

const detailsOf = ({ specificInfo }: HomePopupBean) => specificInfo as HomePopupSpecificInfo | null

/**
 * Switches the tab by writing the root page's state; no route is opened.
 */
const toTab = (tab: RootTab) => (locator.find('RootController').state.currentIndex = tab)

/**
 * Not awaited, so `goToPage` returns before the game has opened.
 */
const openGame = (target: HomePopupBean, isDemo: boolean) => void toGame(detailsOf(target)?.slug, isDemo)

/** Opens the page, game or address that a pop-up, a banner or a promotion links to. */
export class PopupAdScheme {
  static async goToPage(target: HomePopupBean) {
    const details = detailsOf(target)
    switch (target.promotion) {
      case HomePopupPromotionEnum.LINK:
        // For a link, `jumpType` holds the address itself. For the wallet and the personal centre,
        // the same field chooses between two pages.
        if (details?.jumpType) await openOutside(details.jumpType)
        break
      case HomePopupPromotionEnum.VIP_INTERFACE:
        navigator.toNamed('/vip_page')
        break
      case HomePopupPromotionEnum.REFER_EARN_INTERFACE:
        navigator.toNamed('/refer_eran')
        break
      case HomePopupPromotionEnum.BONUS_CENTER:
        toTab(RootTab.bonus)
        break
      case HomePopupPromotionEnum.JACKPOT_INTERFACE:
        toTab(RootTab.jackpot)
        break
      case HomePopupPromotionEnum.WALLET:
        // The jump waits for the answer, and is left out if the player doesn't log in.
        if (await askToLogIn()) PopupAdScheme.jumpToWallet(details)
        break
      case HomePopupPromotionEnum.PERSONAL_CENTER:
        if (await askToLogIn()) PopupAdScheme.jumpToPersonalCenter(details)
        break
      case HomePopupPromotionEnum.SINGLE_GAME:
        if (!details) break
        // This one name is compared exactly and comes before the login check, so guests reach the
        // sports page too.
        if (details.gameName === 'Digitain sport')
          navigator.toNamed('/sports', { gameName: details.gameName })
        else if (!session.isLoggedIn && PopupAdScheme.checkNeedLogin(target)) openGame(target, true)
        else PopupAdScheme.gotoPlayGame(target)
        break
      case HomePopupPromotionEnum.MERCHANT_GAME_INTERFACE:
        navigator.toNamed('/recommend', { gameMerchantId: details?.gameMerchantId ?? '' })
        break
      case HomePopupPromotionEnum.TAG_GAME: {
        const slug = details?.tagSlug ?? ''
        navigator.toNamed('/recommend', { slug, title: Tools.capitalizeWords(slug.replace('-', ' ')) })
        break
      }
      case HomePopupPromotionEnum.TURNSPIN:
        await backThenToNamed('/turntable')
        break
      // These targets leave the player where he is.
      case HomePopupPromotionEnum.FRONT_PAGE:
      case null:
        break
      default:
        // Compiles only while every kind has a case above, so a new one can't be forgotten. At run
        // time an unknown number does nothing.
        target.promotion satisfies never
    }
  }

  /** Whether the game has a demo, which needs no login. (The name says the opposite.) */
  static checkNeedLogin(target: HomePopupBean) {
    // `||` also replaces an empty string, which isn't valid JSON.
    const config = readJson(detailsOf(target)?.gameConfig || '{}') as { model?: unknown } | null
    // A missing model counts as 1, which means no demo. The conversion to text makes 2 and "2"
    // equal, and both give true.
    return String(config?.model ?? 1) !== '1'
  }

  static gotoPlayGame = (target: HomePopupBean) => openGame(target, false)

  static jumpToWallet(details: HomePopupSpecificInfo | null) {
    // A missing `jumpType` counts as "1" and gives index "0"; any other value gives "1". Without
    // details, the wallet opens with no index at all.
    const index = (details?.jumpType ?? '1') === '1' ? '0' : '1'
    navigator.toNamed('/wallet', details ? { index } : {})
  }

  static jumpToPersonalCenter(details: HomePopupSpecificInfo | null) {
    // The same default applies here: only a `jumpType` other than "1" leads to the second page.
    navigator.toNamed((details?.jumpType ?? '1') === '1' ? '/accountverify' : '/new_kyc')
  }
}
