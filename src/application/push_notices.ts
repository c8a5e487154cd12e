import { KxMoneyTip } from '@/common/amounts/kx_money_tip'
import { WalletCurrency } from '@/common/amounts/wallet_currency'
import { KxTimeUtil } from '@/common/dates/kx_time_util'
import { KxShowSnackbar } from '@/common/toasts/kx_show_snackbar'
import { textForm } from '@/kernel/record'
import { session } from '@/session/session'
import { type TextKey, tr, trNamed } from '@/translation/message'

type Data = Record<string, unknown>

const textOf = (data: Data, key: string) => textForm(data[key], key) ?? ''

const say = KxShowSnackbar.showSnackbarMoreText
const always = (title: TextKey, text: TextKey) => () => say(title, tr(text))

const formatted = (data: Data, key: string, currency: string) =>
  WalletCurrency.amountByType(textOf(data, key), currency, { showLegalType: false })

/** An amount with its coin, between two texts. */
function pay(title: string, lead: string, tail: string, currency: string, amount: string) {
  const line = KxShowSnackbar.getTextImg(lead, tail, currency, KxMoneyTip.currency(currency) + amount)
  KxShowSnackbar.showCustomSnackbar(title, line)
}

const paid =
  (title: TextKey, lead: TextKey, tail: TextKey, key = 'amount') =>
  (data: Data) => {
    const currency = textOf(data, 'currency')
    pay(title, tr(lead), tr(tail), currency, formatted(data, key, currency))
  }

function welcome(data: Data) {
  const names = { username: textOf(data, 'username'), platformName: session.site.platformName ?? '' }
  const text = trNamed('push_notice_register_email_desc', names)
  const body = KxShowSnackbar.getNamesText(text, Object.values(names))
  KxShowSnackbar.showCustomSnackbar('push_notice_register_email_title', body)
}

const activity = (data: Data) => ({ 活动名称: textOf(data, 'activityName') })
const noLosses = always('push_activity_include_pay_finish_i_title', 'sys_multiple_pusher_push_await_notify')

/** What the player is told at the top of the screen, by the kind of the notice. */
const notices: Record<string, (data: Data) => void> = {
  push_first_charge_rebate: paid(
    'sys_multiple_pusher_push_first_charge_rebate',
    'sys_multiple_pusher_push_first_charge_rebate_l',
    'sys_multiple_pusher_push_first_charge_rebate_2',
    'rewardAmount',
  ),
  push_recharge_success: paid(
    'push_recharge_success_title',
    'push_recharge_success_desc_l',
    'push_recharge_success_desc_r',
  ),
  push_cash_return: paid('push_cash_return_title', 'push_cash_return_desc_l', 'push_cash_return_desc_r'),
  push_cash_success(data) {
    const currency = textOf(data, 'currency')
    const amount = WalletCurrency.plainAmount(textOf(data, 'amount'), currency)
    const [lead, tail] = ['Your Withdraw of', 'has been successfully processed.']
    pay('push_cash_success_title', lead, tail, currency, amount)
  },
  push_free_spin_receive_reward: paid(
    'sys_multiple_pusher_push_free_spin_receive_reward_l',
    'sys_multiple_pusher_push_free_spin_receive_reward_2',
    'sys_multiple_pusher_push_free_spin_receive_reward_3',
  ),

  push_tip_receive(data) {
    const currency = textOf(data, 'currency')
    const from = tr('sys_multiple_from') + textOf(data, 'sendPlayerUsername')
    const lead = tr('sys_multiple_pusher_push_your_received')
    pay('push_tip_receive_title', lead, from, currency, formatted(data, 'amount', currency))
  },
  push_rain_receive(data) {
    const currency = textOf(data, 'areaCurrency')
    const from = tr('sys_multiple_pusher_push_rain_receive_desc_l') + textOf(data, 'sendPlayerUsername')
    const lead = `${from} ${tr('sys_multiple_of')}`
    pay('push_rain_receive_title', lead, '', currency, formatted(data, 'areaMoney', currency))
  },
  push_rain_return: always('push_rain_return_title', 'push_rain_return_desc'),
  push_notice_tg_red_packet_receive(data) {
    const shares: Data[] = Array.isArray(data.data) ? data.data : []
    say(
      'push_tg_red_packet_receive_title',
      `${tr('push_tg_red_packet_receive_desc')} `,
      shares.map((share) => `${textOf(share, 'currency')} ${textOf(share, 'amount')}`).join(', '),
    )
  },

  push_jackpot_betting_ranking: (data) =>
    say(
      'push_jackpot_betting_ranking_title',
      trNamed('sys_multiple_pusher_push_jackpot_betting_ranking_title_l', activity(data)),
    ),
  push_jackpot_draw_ranking: always('push_jackpot_draw_ranking_title', 'push_jackpot_draw_ranking_desc'),
  push_jackpot_share_fission(data) {
    const currency = textOf(data, 'currency')
    pay(
      'push_jackpot_share_fission_title',
      trNamed('sys_multiple_pusher_push_jackpot_betting_ranking_title_l2', activity(data)),
      tr('sys_multiple_pusher_push_jackpot_betting_ranking_title_l3'),
      currency,
      formatted(data, 'amount', currency),
    )
  },
  push_jackpot_activity_remain_reward: (data) =>
    say(
      'JackPot',
      `Test, jackpotActivityId是${textOf(data, 'jackpotActivityId')},remainReward是${textOf(data, 'remainReward')}type是${textOf(data, 'type')}`,
    ),

  push_vip_level_up: (data) =>
    say(
      'push_vip_level_up_title',
      tr('sys_multiple_pusher_push_vip_level_up_desc_l') +
        textOf(data, 'level') +
        tr('sys_multiple_pusher_push_vip_level_up_desc_r'),
    ),
  push_vip_reward_generate: always('push_vip_reward_generate_title', 'push_vip_reward_generate_desc'),
  push_player_game_win_level: (data) =>
    say(
      'push_player_game_win_level_title',
      tr('sys_multiple_pusher_push_player_game_win_level_desc_l') + textOf(data, 'level'),
    ),
  push_activity_include_pay_finish: noLosses,
  push_activity_include_pay_finish_i: noLosses,

  push_notice_register_email: welcome,
  push_player_register_gift: welcome,
  push_kyc_level1_failed: always('push_kyc_level1_failed_title', 'push_kyc_level1_failed_desc'),
  push_kyc_level2_failed: always('push_kyc_level2_failed_title', 'push_kyc_level2_failed_desc'),
  push_kyc_level2_verified: always('push_kyc_level2_verified_title', 'push_kyc_level2_verified_desc'),

  push_mute: (data) =>
    say(
      'push_mute_title',
      `${tr('sys_multiple_pusher_push_mute_desc_l')}${KxTimeUtil.convertUTCTimestampToLocalString(data.endTime as number)}.`,
    ),
  push_unmute: always('chat_mute_unMuted', 'push_unmute_desc'),
  push_channel_manager_all: always('push_channel_manager_all_title', 'push_channel_manager_all_desc'),
  push_channel_manager: (data) =>
    say(
      'push_channel_manager_all_title',
      tr('sys_multiple_pusher_push_channel_manager_desc_l') +
        textOf(data, 'channel') +
        tr('sys_multiple_pusher_push_channel_manager_desc_r'),
    ),
}

export function showNotice(kind: string, data: Data) {
  if (Object.hasOwn(notices, kind)) notices[kind]!(data)
}
