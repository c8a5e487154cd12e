/*
 * Turns a notice's type and data into an icon, a title and a list of pieces, which the view can
 * style one by one. `noticeTexts` looks the type up in `KINDS` and passes the data to the entry's
 * `pieces` function. The small helpers above the table build those functions. They read fields
 * through `textOf`, so a missing field gives an empty text and not an error. The table itself
 * holds only translation keys and functions, so the texts follow the language that is set when a
 * notice is shown.
 */
import type { NoticeModel } from '@/api/notification/notification_beans'
import { KxTimeUtil } from '@/common/dates/kx_time_util'
import { beforeValue, betweenValues } from '@/common/texts/around_value'
import { saneText } from '@/common/texts/sane_text'
import { textForm } from '@/kernel/record'
import { prizeText } from '@/common/amounts/prize_text'
import { session } from '@/session/session'
import { type TextKey, tr, trNamed } from '@/translation/message'

type Data = Record<string, unknown>

/** A part of a notice's text: plain, highlighted, or an amount with the icon of its coin. */
export type Piece = string | { strong: string; isGreen?: boolean } | { amount: string; currency: string }

/**
 * `title` is a key, translated at each call. `icon` is a path below `assets/`, without its `.png`.
 * `pieces` also gets the notice itself, for values that are not in its data.
 */
interface Kind {
  title: TextKey
  icon?: string
  pieces: (data: Data, notice: NoticeModel) => Piece[]
}

/**
 * Accepts numbers as well as strings: an amount of 2 becomes '2'.
 */
const textOf = (data: Data, key: string) => textForm(data[key], key) ?? ''
const strong = (data: Data, key: string): Piece => ({ strong: saneText(textOf(data, key)) })
/**
 * The currency is needed twice: to format the amount ('1234.5' in USD becomes '$1,234.50') and,
 * next to it, for the icon of the coin.
 */
const money = (amount: string, currency: string): Piece => ({ amount: prizeText(amount, currency), currency })
/**
 * Returns a function and not the pieces, because `KINDS` is built once, when the module loads. A
 * text translated at that moment would stay in that language.
 */
const plain = (text: TextKey) => () => [tr(text)]

/** Returns a function that makes a text with an amount in its middle. `key` is the amount's name in the data. */
const paid =
  (lead: TextKey, tail: TextKey, key = 'amount') =>
  (data: Data) => [beforeValue(tr(lead)), money(textOf(data, key), textOf(data, 'currency')), tr(tail)]

/**
 * The key is the name of the placeholder in the translations, so it must not be renamed here
 * alone.
 */
const activity = (data: Data) => ({ 活动名称: textOf(data, 'activityName') })

/**
 * The shares are in a field `data` inside the notice's data, hence the destructuring. Two shares
 * become 'BTC 0.1, ETH 2', and anything but an array becomes an empty text.
 */
function rainList({ data }: Data) {
  const shares: Data[] = Array.isArray(data) ? data : []
  return shares.map((share) => `${textOf(share, 'currency')} ${textOf(share, 'amount')}`).join(', ')
}

/**
 * Two types share this entry. It has no icon, so both get the general one.
 */
const noLosses: Kind = {
  title: 'push_activity_include_pay_finish_i_title',
  pieces: plain('sys_multiple_pusher_push_await_notify'),
}
const gift: Kind = {
  title: 'push_notice_register_email_title',
  // The name of the platform is read from the session at each call, and is empty as long as the
  // site has none.
  pieces: (data) => [
    beforeValue(tr('sys_multiple_pusher_push_notice_register_email_desc_1')),
    strong(data, 'username'),
    tr('sys_multiple_pusher_push_notice_register_email_desc_2'),
    { strong: session.site.platformName ?? '' },
    tr('sys_multiple_pusher_push_notice_register_email_desc_3'),
  ],
}

const outsideRain: Kind = {
  title: 'push_tg_red_packet_receive_title',
  icon: 'images/bonus/icon_bonus_tgredrain',
  // The line break puts the list of shares on a line of its own, below the sentence.
  pieces: (data) => [`${tr('push_tg_red_packet_receive_desc')}\n`, { strong: rainList(data), isGreen: true }],
}

/**
 * The keys are the types as they arrive in the notices. Where a sentence contains a value, its
 * translation is split into several keys, and the order of the pieces is the order of the words. A
 * piece can therefore not be moved or dropped without breaking the sentence in each language.
 */
const KINDS: Record<string, Kind> = {
  push_locked_amount_extraction_end: {
    title: 'push_locked_amount_extraction_end_title',
    icon: 'images/bonus/deposit_first',
    pieces: plain('push_locked_amount_extraction_end_desc'),
  },
  push_first_charge_rebate: {
    title: 'sys_multiple_pusher_push_first_charge_rebate',
    icon: 'notify/recharged',
    pieces: paid(
      'sys_multiple_pusher_push_first_charge_rebate_l',
      'sys_multiple_pusher_push_first_charge_rebate_2',
      'rewardAmount',
    ),
  },
  push_tg_red_packet_receive: outsideRain,
  push_notice_tg_red_packet_receive: outsideRain,
  push_recharge_success: {
    title: 'push_recharge_success_title',
    icon: 'notify/recharged',
    pieces: paid('push_recharge_success_desc_l', 'push_recharge_success_desc_r'),
  },
  push_cash_return: {
    title: 'push_cash_return_title',
    icon: 'notify/withdrawal-failed',
    pieces: paid('push_cash_return_desc_l', 'push_cash_return_desc_r'),
  },
  push_cash_success: {
    title: 'push_cash_success_title',
    icon: 'notify/withdrawal-successful',
    pieces: paid('push_cash_success_desc_l', 'push_cash_success_desc_r'),
  },
  push_vip_level_up: {
    title: 'push_vip_level_up_title',
    icon: 'images/bonus/icon_bonus_vip_level',
    // `||` and not `??`, because `textOf` returns an empty text for a missing level. The sentence
    // then names level 0.
    pieces: (data) => [
      tr('sys_multiple_pusher_push_vip_level_up_desc_l'),
      { strong: textOf(data, 'level') || '0' },
      tr('sys_multiple_pusher_push_vip_level_up_desc_r'),
    ],
  },
  push_vip_reward_generate: {
    title: 'push_vip_reward_generate_title',
    icon: 'notify/VIP福利图标',
    pieces: plain('push_vip_reward_generate_desc'),
  },
  push_free_spin_receive_reward: {
    title: 'sys_multiple_pusher_push_free_spin_receive_reward_l',
    icon: 'images/bonus/icon_bonus_messages',
    pieces: paid(
      'sys_multiple_pusher_push_free_spin_receive_reward_2',
      'sys_multiple_pusher_push_free_spin_receive_reward_3',
    ),
  },
  push_tip_receive: {
    title: 'push_tip_receive_title',
    icon: 'notify/tipping',
    // The word between the amount and the name goes through `betweenValues`, since the blanks
    // around it depend on the language: Khmer needs one before the name.
    pieces: (data) => [
      beforeValue(tr('sys_multiple_pusher_push_your_received')),
      money(textOf(data, 'amount'), textOf(data, 'currency')),
      betweenValues(tr('sys_multiple_from')),
      strong(data, 'sendPlayerUsername'),
    ],
  },
  push_rain_receive: {
    title: 'push_rain_receive_title',
    icon: 'notify/红包雨',
    // The player's share is the `amount` of the notice, not the one in its data. If the notice has
    // '12.5' and the data '9' with PHP as `areaCurrency`, the text shows ₱12.50.
    pieces: (data, { amount }) => [
      tr('sys_multiple_pusher_push_rain_receive_desc_l'),
      strong(data, 'sendPlayerUsername'),
      betweenValues(tr('sys_multiple_of')),
      money(textForm(amount, 'amount') ?? '', textOf(data, 'areaCurrency')),
    ],
  },
  push_rain_return: {
    title: 'push_rain_return_title',
    icon: 'notify/红包雨失败退回',
    pieces: plain('push_rain_return_desc'),
  },
  push_kyc_level1_failed: {
    title: 'push_kyc_level1_failed_title',
    icon: 'notify/KYC红色',
    pieces: plain('push_kyc_level1_failed_desc'),
  },
  push_kyc_level2_failed: {
    title: 'push_kyc_level2_failed_title',
    icon: 'notify/KYC红色',
    pieces: plain('push_kyc_level2_failed_desc'),
  },
  push_kyc_level2_verified: {
    title: 'push_kyc_level2_verified_title',
    icon: 'notify/KYC绿色',
    pieces: plain('push_kyc_level2_verified_desc'),
  },
  push_player_game_win_level: {
    title: 'push_player_game_win_level_title',
    icon: 'notify/chatroom-achievements',
    // The level is joined to the sentence as plain text, so it isn't highlighted, unlike in
    // `push_vip_level_up`.
    pieces: (data) => [tr('sys_multiple_pusher_push_player_game_win_level_desc_l') + textOf(data, 'level')],
  },
  push_mute: {
    title: 'push_mute_title',
    icon: 'notify/聊天禁言',
    // Only a number can be shown as a local time. Without one, or with a text such as 'soon', the
    // notice falls back to a sentence that names no end.
    pieces: ({ endTime }) =>
      typeof endTime === 'number'
        ? [
            tr('sys_multiple_pusher_push_mute_desc_l'),
            { strong: KxTimeUtil.convertUTCTimestampToLocalString(endTime) },
            '. ',
          ]
        : [tr('chat_muted_for_message')],
  },
  push_unmute: {
    title: 'chat_mute_unMuted',
    icon: 'notify/聊天解禁',
    pieces: plain('push_unmute_desc'),
  },
  push_channel_manager_all: {
    title: 'push_channel_manager_all_title',
    icon: 'notify/chatroom-admin',
    pieces: plain('push_channel_manager_all_desc'),
  },
  push_channel_manager: {
    title: 'push_channel_manager_all_title',
    icon: 'notify/chatroom-admin',
    pieces: (data) => [
      tr('sys_multiple_pusher_push_channel_manager_desc_l'),
      strong(data, 'channel'),
      tr('sys_multiple_pusher_push_channel_manager_desc_r'),
    ],
  },
  push_activity_include_pay_finish: noLosses,
  push_activity_include_pay_finish_i: noLosses,
  push_player_register_gift: gift,
  push_notice_register_email: { ...gift, icon: 'notify/successful-registration' },
  push_jackpot_betting_ranking: {
    title: 'push_jackpot_betting_ranking_title',
    icon: 'notify/领取奖金',
    // The name of the activity is filled in by the translation, because its place in the sentence
    // differs between languages. It is thus part of a plain piece.
    pieces: (data) => [trNamed('sys_multiple_pusher_push_jackpot_betting_ranking_title_l', activity(data))],
  },
  push_jackpot_draw_ranking: {
    title: 'push_jackpot_draw_ranking_title',
    pieces: plain('push_jackpot_draw_ranking_desc'),
  },
  push_jackpot_share_fission: {
    title: 'push_jackpot_share_fission_title',
    icon: 'notify/sharing-rewards',
    pieces: (data) => [
      beforeValue(trNamed('sys_multiple_pusher_push_jackpot_betting_ranking_title_l2', activity(data))),
      money(textOf(data, 'amount'), textOf(data, 'currency')),
      tr('sys_multiple_pusher_push_jackpot_betting_ranking_title_l3'),
    ],
  },
  push_vip_level_loss_award_generate: {
    title: 'push_vip_level_loss_award_generate_title',
    pieces: plain('push_vip_level_loss_award_generate_desc'),
  },
}

/**
 * `typeof null` is 'object' too, hence the first check. Arrays are excluded because the entries
 * read fields by name.
 */
const isMap = (data: unknown): data is Data => !!data && typeof data === 'object' && !Array.isArray(data)

/** The icon, title and text for a notice. They are empty for unknown types, which get a general icon. */
export function noticeTexts(notice: NoticeModel) {
  const type = notice.type ?? ''
  // `hasOwn` keeps a type such as 'constructor' from finding what every object inherits, which has
  // no `pieces`.
  const kind = Object.hasOwn(KINDS, type) ? KINDS[type]! : null
  // Null, a list or a plain text becomes an empty map, so the entries can read fields without
  // checking the data first.
  const data = isMap(notice.data) ? notice.data : {}
  return {
    icon: kind?.icon ? `assets/${kind.icon}.png` : 'assets/notify/notify_notice.svg',
    title: kind ? tr(kind.title) : '',
    pieces: kind?.pieces(data, notice) ?? [],
  }
}
