import { escapeHtml } from '@/common/parsing/escape_html'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { KxBlacklistDialog } from '@/page/account/session/kx_blacklist_dialog'
import { SessionInvalidationDialog } from '@/page/account/session/session_invalidation_dialog'
import { session } from '@/session/session'
import { tr } from '@/translation/message'

interface Push {
  type: string
  payload: any
}
type Data = Record<string, any>

const CHAT = ['chat_message', 'chat_tip', 'chat_rain', 'chat_jackpot_share', 'chat_game']
/** These change nothing that the player could have left unread. */
const NOTHING_UNREAD = ['push_jackpot_activity_remain_reward', 'connection_auth_fail']
const REST = 500

/** Runs at once, and however often it is asked for in a burst, again only after a rest. */
function calmly(work: () => void) {
  let resting = false
  let askedAgain = false
  return function run() {
    askedAgain = resting
    if (resting) return
    resting = true
    setTimeout(() => {
      resting = false
      if (askedAgain) run()
    }, REST)
    work()
  }
}

/** Fetches a module with the first push that needs it. Later pushes don't overtake earlier ones. */
function lazily<M, P extends unknown[]>(load: () => Promise<M>, use: (module: M, ...push: P) => void) {
  let loading: Promise<M> | undefined
  let loaded: M | undefined
  return (...push: P) => {
    if (loaded) return use(loaded, ...push)
    loading ??= load().finally(() => (loading = undefined))
    return loading.then((module) => use((loaded = module), ...push))
  }
}

const countUnread = calmly(() => {
  if (session.isLoggedIn) locator.find('HomeController').unReadCount().catch(reportError)
})
const reloadWallet = calmly(() => {
  const wallet = locator.find('WalletController')
  wallet.getWalletInfo().catch(reportError)
  wallet.getPlayerFirstChargeTask().catch(reportError)
})
const stopFirstDeposit = () => locator.find('WalletController').stopFirstDepositAnimation()
const checkFirstDeposit = () => locator.find('WalletController').checkFirstDeposit()

/** What is left in a jackpot's pool: type 0 is the home page's, the others belong to an activity. */
function remainReward({ data }: { data: Data }) {
  if (String(data.type) === '0') return EventBusUtils.fire('showJackpotPrice', data)
  const { state } = locator.find('JackpotController')
  const { type, id } = state.currentJackpot ?? {}
  if (String(type) !== String(data.type) || String(id) !== String(data.jackpotActivityId)) return
  const amount = locator
    .find('WalletController')
    .currencyAmountExchange(
      data.currency ?? '',
      session.site.areaCurrency ?? '',
      'legalMoneyChange',
      data.remainReward ?? '0',
    )
  // 0 while the rates have not come yet.
  if (amount) state.jackpotAmount = String(amount)
}

/** Somebody has won (status 1), or has helped the player to share a prize (type 3). */
function jackpotRed({ data }: { data: Data }) {
  const dots = locator.find('BonusCenterController').jackpotRedVO
  if (data.type === 3) {
    dots.isShareRed = true
    if (!data.assistanceUserName) return
    const name = `<span style="color: #20C68B">${escapeHtml(data.assistanceUserName)}</span>`
    const text = `<span style="color: #ffffff">${escapeHtml(tr('jackpot_multiple_helped_to_complete'))}</span>`
    KxToastWidget.showSuccess(`${name} ${text}`)
  } else if (data.status === 1) {
    dots.isRed = true
    EventBusUtils.fire('showWinningDialog', data)
  }
}

const showNotice = lazily(
  () => import('./push_notices'),
  (notices, type: string, data: Data) => notices.showNotice(type, data),
)
const chat = lazily(
  () => import('@/page/chat/receive_message'),
  (room, push: Push) => room.receiveMessage(push),
)

function notify({ type, data = {} }: { type: string; data?: Data }) {
  if (type === 'push_recharge_success') {
    stopFirstDeposit()
    reloadWallet()
  }
  const muted = type === 'push_mute' || type === 'push_unmute'
  if (muted && locator.isRegistered('MessageInputController'))
    void locator.find('MessageInputController').checkBanned()
  return showNotice(type, data)
}

const owners: Record<string, (payload: any) => unknown> = {
  push_notice_content: () => locator.find('RootController').announcementGetInfo(),
  push_player_disabled: () => KxBlacklistDialog.disabled(),
  player_offline: checkFirstDeposit,
  push_locked_amount_extraction_end: checkFirstDeposit,
  player_disconnection: () => SessionInvalidationDialog.show(),
  push_jackpot_activity_remain_reward: remainReward,
  push_balance_coins() {
    reloadWallet()
    stopFirstDeposit()
  },
  push_luck_compensation: ({ data }) => locator.find('BonusCenterController').showLuckCompensation(data),
  push_jackpot_activity_red: jackpotRed,
  notify,
}

/** Takes a push to whoever it concerns. */
export function dispatchPush(push: Push): unknown {
  logger.logs(`收到消息 ${push.type}`)
  if (CHAT.some((kind) => push.type.includes(kind))) return chat(push)
  if (!NOTHING_UNREAD.includes(push.type)) countUnread()
  return Object.hasOwn(owners, push.type) && owners[push.type]!(push.payload)
}
