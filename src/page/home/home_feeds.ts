/*
 * Loads the separate parts of the home page and writes the answers straight into the
 * HomeController that each function is given. Most requests go through a `latest()` guard of their
 * own, so that an older answer can't overwrite a newer one. The last function works without being
 * given a task: it derives the bonus games from the wallet's state.
 */
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { readJson } from '@/kernel/json'
import { logger, LogLevel } from '@/kernel/logger'
import type { Id } from '@/kernel/record'
import { latest } from '@/kernel/requests'
import { session } from '@/session/session'
import type { HomeController } from './home_controller'

/**
 * One guard for each kind of request: a shared one would let a request for banners discard the
 * answer with the tabs. They live in the module, so they also span separate calls.
 */
const newestTabs = latest()
const newestBanners = latest()
const newestPositions = latest()
const newestNotices = latest()
const newestUnread = latest()
const newestTotal = latest()
const newestLocked = latest()

export async function getListTabMenu(home: HomeController) {
  const tabs = home.homeRepository.getListTabMenu()
  await newestTabs(tabs, (tabs) => {
    // Read before the new list is stored, because the old index may point to another tab in it.
    const slug = home.selectedTab?.slug
    home.tabMenuList = tabs
    if (!slug) return
    // The selected tab may have moved, or gone.
    home.selectedTabIndex = home.lobbyMenuList.findIndex((tab) => tab.slug === slug) + 1
    // For a missing slug, `findIndex` gives -1 and the index becomes 0, which stands for the
    // lobby, so the grid is closed.
    if (!home.selectedTab) home.showGrid(null)
  })
}

export async function getBannerList(home: HomeController) {
  await newestBanners(home.homeRepository.getBannerList(), (banners) => (home.bannerList = banners))
}

/**
 * A failure is logged and not passed on: the promise resolves and the old list stays.
 */
export async function getMerchantList(home: HomeController) {
  try {
    home.merchantList = await home.homeRepository.getMerchantList()
  } catch (error) {
    logger.log(LogLevel.e, `----res---${String(error)}`)
  }
}

export async function getMarqueeList(home: HomeController) {
  await newestNotices(home.homeRepository.getMarqueeList(), (notices) => (home.marqueeList = notices))
}

export async function getOperatingPositionConfigList(home: HomeController) {
  const positions = home.homeRepository.getOperatingPositionConfigList()
  await newestPositions(positions, (positions) => (home.operationConfigList = positions))
}

export async function getJackpotTotalAmount(home: HomeController) {
  const total = home.homeRepository.getJackpotTotalAmount(session.site.areaCurrency ?? '')
  await newestTotal(total, ({ jackpotTotalAmount, currency }) => {
    // Set by any answer, even one without an amount.
    home.jackpotLoaded = true
    home.jackpotAmount = jackpotTotalAmount ?? ''
    home.jackpotCurrency = currency ?? ''
  })
}

/**
 * The requests run one after the other. If the first fails, both lists stay as they were; if the
 * second fails, `allBetsList` is already new.
 */
export async function getBetsList(home: HomeController) {
  home.allBetsList = await home.homeRepository.getBetsCards('/api/web/card/selectAllCards')
  home.highBetsList = await home.homeRepository.getBetsCards('/api/web/card/selectHighCards')
}

export async function unReadCount(home: HomeController) {
  await newestUnread(home.homeRepository.unReadCount(), (counts) => (home.unReadCountBean = counts))
  return home.unReadCountBean
}

interface LockedGames {
  gameIds?: Id[]
  gameType?: number
  taskId?: Id
  rewardCurrency?: string
}

/**
 * Reads the JSON text in the last entry of the task's details. A task without details or config
 * gives an empty object, which the caller treats as no offer.
 */
function lockedGamesOf(task: Record<string, unknown>): LockedGames {
  const details = task.detailList as { rewardConfig?: string }[] | undefined
  const config = details?.at(-1)?.rewardConfig
  return config ? (readJson(config) as LockedGames) : {}
}

/** Shows the games of the first-deposit bonus for as long as it runs and the wallet is in its currency. */
export async function checkLockedGamesWithCurrency(home: HomeController) {
  const { firstDepositTask, selectedCurrency } = home.walletController.state
  const { gameIds = [], gameType, taskId, rewardCurrency } = lockedGamesOf(firstDepositTask)
  // Only the wallet's currency is converted to upper case: "usd" matches a reward in "USD", but a
  // reward in "usd" would never match. A missing `gameType` isn't in the list, so it means no
  // offer.
  const isOffered = [2, 3, 4].includes(gameType!) && rewardCurrency === selectedCurrency.toUpperCase()
  const { state } = home
  state.lockedGameIds = isOffered ? gameIds : []
  if (!state.lockedGameIds.length) {
    // Without this, an answer still on its way could fill the list again after it is emptied here.
    newestLocked.drop()
    state.lockedGameList = []
    state.lockedGameTotal = 0
    return
  }
  const games = BonusRepository.getTaskGameByGameIds(String(taskId), gameIds, 1)
  await newestLocked(games, ({ records, total }) => {
    state.lockedGameList = records ?? []
    state.lockedGameTotal = total ?? 0
  })
}
