import type { Amount } from '@/common/amounts/decimal_text'
import { escapeHtml } from '@/common/parsing/escape_html'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { EventBusUtils } from '@/kernel/event_bus'
import { locator } from '@/kernel/locator'
import type { Id } from '@/kernel/record'
import { session } from '@/session/session'
import { tr } from '@/translation/message'

declare module '@/kernel/event_bus' {
  interface Events {
    /** The amount in the home page's jackpot has changed. */
    showJackpotPrice: object
    /** The player has won a jackpot prize. */
    showWinningDialog: object
  }
}

declare module '@/network/pushes' {
  interface Pushes {
    push_jackpot_activity_remain_reward: PoolLeft
    push_jackpot_activity_red: JackpotNews
  }
}

interface PoolLeft {
  /** 0: the jackpot on the home page. Other numbers: the type of a jackpot on the jackpot page. */
  type?: string | number
  jackpotActivityId?: Id
  currency?: string
  remainReward?: Amount
}

interface JackpotNews {
  /** 1: the player has won a prize. */
  status?: number
  /** 3: a friend has helped the player with a shared prize. */
  type?: number
  assistanceUserName?: string
}

/** The tags of all `JackpotController`s: the jackpot page's, the home page's, and that of an open game. */
const TAGS = ['', 'home', 'pop']

/** Shows the new amount in a jackpot's prize pool. */
export function remainReward(data: PoolLeft) {
  if (String(data.type) === '0') return EventBusUtils.fire('showJackpotPrice', data)
  const amount = locator
    .find('WalletController')
    .currencyAmountExchange(
      data.currency ?? '',
      session.site.areaCurrency ?? '',
      'legalMoneyChange',
      data.remainReward ?? '0',
    )
  if (amount === null) return
  for (const tag of TAGS) {
    if (!locator.isRegistered('JackpotController', tag)) continue
    for (const activity of locator.find('JackpotController', tag).state.jackpotList)
      if (
        String(activity.type) === String(data.type) &&
        String(activity.id) === String(data.jackpotActivityId)
      )
        activity.roundTotalBonus = String(amount)
  }
}

export function jackpotRed(data: JackpotNews) {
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
