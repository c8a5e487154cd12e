import { locator } from '@/kernel/locator'
import { logger, reportError } from '@/kernel/logger'
import { throttled } from '@/kernel/requests'
import { tellOwners } from '@/network/pushes'
import { session } from '@/session/session'

type Data = Record<string, unknown>

interface Push {
  type: string
  payload: unknown
}

/** Pushes that don't change the number of unread notifications. */
const UNREAD_UNCHANGED = ['push_jackpot_activity_remain_reward', 'connection_auth_fail']

/**
 * Returns a push handler whose module is loaded with the first push. Pushes that arrive while it loads are handled
 * afterwards, in their order.
 */
function lazily<M, P extends unknown[]>(load: () => Promise<M>, use: (module: M, ...push: P) => void) {
  let loading: Promise<M> | undefined
  let loaded: M | undefined
  return (...push: P) => {
    if (loaded) return use(loaded, ...push)
    loading ??= load().finally(() => (loading = undefined))
    return loading.then((module) => use((loaded = module), ...push))
  }
}

const countUnread = throttled(() => {
  if (session.isLoggedIn) locator.find('HomeController').unReadCount().catch(reportError)
})

const showNotice = lazily(
  () => import('./push_notices'),
  (notices, type: string, data: Data) => notices.showNotice(type, data),
)
const chat = lazily(
  () => import('@/page/chat/receive_message'),
  (room, push: { type: string; payload: Data }) => room.receiveMessage(push),
)

/** Passes a push on to the features that handle it. */
export function dispatchPush({ type, payload }: Push): unknown {
  logger.logs(`收到消息 ${type}`)
  if (type.startsWith('chat_')) return chat({ type, payload: payload as Data })
  if (!UNREAD_UNCHANGED.includes(type)) countUnread()
  // A push of the type "notify" contains another push, with a type and data of its own.
  const { type: notice, data } = (payload ?? {}) as { type?: string; data?: Data }
  const isNotice = type === 'notify' && notice !== undefined
  tellOwners(isNotice ? notice : type, data ?? {})
  if (isNotice) return showNotice(notice, data ?? {})
}
