/*
 * Describes one received bonus for display: `taskType` selects both its icon and its name. Types
 * without an entry or case of their own, and those whose needed field is `null`, fall back to a
 * general icon or to the server's `taskName`.
 */
import { monthDay } from '@/common/dates/date_texts'
import { id, number, record, text } from '@/kernel/record'
import { session } from '@/session/session'
import { tr, trNamed } from '@/translation/message'
import { TaskType } from './task_rules'

const ICONS: Record<number, string> = {
  1: 'icon_bonus_vip_level',
  2: 'deposit_icon2',
  3: 'daily_icon1',
  4: 'daily_icon2',
  5: 'deposit_icon3',
  6: 'deposit_icon4',
  7: 'icon_bonus_daily_cashback',
  8: 'icon_bonus_first_deposit_bonus',
  9: 'icon_bonus_first_deposit_bonus',
  10: 'icon_bonus_download',
  11: 'icon_bonus_lucky_compensation',
  92: 'icon_bonus_bind_phone',
  93: 'icon_bonus_bind_email',
  94: 'icon_bonus_redeem',
  95: 'icon_bonus_tgredrain',
  96: 'icon_bonus_tgredrain',
  97: 'icon_bonus_messages',
  98: 'icon_bonus_platform',
}

/** A bonus that the player has received. */
export class BonusDetailBean extends record({
  taskId: id,
  taskPushId: id,
  taskType: number,
  createTime: text,
  /** For cashback: the day on which the player made the bets. */
  rebateCashDate: text,
  currency: text,
  bonus: text,
  taskName: text,
  vipLevel: number,
}) {
  get iconPath() {
    // A `null` type becomes 0, which has no entry in `ICONS`, so it gets the general icon.
    const icon = ICONS[this.taskType ?? 0]
    return icon
      ? `assets/images/bonus/${icon}.png`
      : 'assets/images/turntable/turntable_icon_rotation_bouns.png'
  }

  getShowTaskName(): string {
    const { taskType, taskName, vipLevel, createTime, rebateCashDate } = this
    switch (taskType) {
      case TaskType.vip:
        // Compares with `null` rather than testing for truth, so level 0 still gets a level name.
        if (vipLevel !== null) return trNamed('bonus_vip_level', { level: vipLevel })
        break
      case TaskType.cashback:
        // The day shown is that of the bets if known, otherwise that of the payment.
        if (createTime !== null)
          return trNamed('bonus_cashback_of', { day: monthDay(rebateCashDate ?? createTime) })
        break
      case TaskType.bindPhone:
        return tr('common_bind_phone')
      case TaskType.bindEmail:
        return tr('common_bind_email')
      case 94:
        return tr('bonus_multiple_detail_redeem')
      case 95:
      case 96:
        return tr('bonus_multiple_detail_tg_money_rain')
      case 97:
        return tr('bonus_multiple_detail_messages')
      case 98:
        // The replacement is a function so that a `$` in the platform's name is inserted
        // literally.
        return tr('bonus_multiple_detail_platform').replace('%s', () => session.site.platformName ?? '')
    }
    return taskName ?? ''
  }
}
