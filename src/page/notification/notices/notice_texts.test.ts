/*
 * Checks the wording of notices by joining their pieces into one marked string, per type of notice
 * and per language.
 */
import { expect, test } from 'vitest'
import { NoticeModel } from '@/api/notification/notification_beans'
import { setLocale } from '@/translation/message'
import { noticeTexts } from './notice_texts'

/**
 * Highlighted pieces become `*text*` and amounts `[text]`, so one pattern checks the order, the
 * kind and the blanks of the pieces.
 */
const textOf = (type: string, data: unknown, amount?: unknown) =>
  noticeTexts(new NoticeModel({ type, data, amount }))
    .pieces.map((piece) =>
      typeof piece === 'string' ? piece : 'strong' in piece ? `*${piece.strong}*` : `[${piece.amount}]`,
    )
    .join('')

const shares = [
  { currency: 'BTC', amount: '0.1' },
  { currency: 'ETH', amount: 2 },
]
// The last three rows are edge cases: missing data gives level 0, an end time that isn't a number
// gives the general text, and an unknown type gives none.
test.each([
  ['push_recharge_success', { amount: 1234.5, currency: 'USD' }, /^Your deposit of \[\$1,234\.50]has been/],
  ['push_recharge_success', { amount: '1234.5', currency: 'USDT' }, /\[1234\.50]/],
  ['push_tg_red_packet_receive', { data: shares }, /:\n\*BTC 0\.1, ETH 2\*$/],
  ['push_jackpot_betting_ranking', { activityName: 'Weekend Pool' }, /^The Weekend Pool ranking bonus/],
  ['push_vip_level_up', null, /level \*0\*\./],
  ['push_mute', { endTime: 'soon' }, /a sensitive message\.$/],
  ['push_of_tomorrow', { amount: '1' }, /^$/],
])('%s with %o', (type, data, text) => expect(textOf(type, data)).toMatch(text))

test('in Khmer, there is a blank between a name and a word that ends with a vowel sign', async () => {
  // The language stays set for later tests, so the English table comes before this one.
  await setLocale('km', '')
  const data = { sendPlayerUsername: 'AteLorna', currency: 'PHP', amount: '50' }
  expect(textOf('push_tip_receive', data)).toMatch(/ ពី \*AteLorna\*$/)
})

test.each([
  ['en', / \*AteLorna\* of \[₱12\.50]$/],
  ['th', /\*AteLorna\* จำนวน \[₱12\.50]$/],
  ['zh', /\*AteLorna\*，金额 \[₱12\.50]$/],
])("in %s, a notice about a rain names its sender and the player's share", async (language, text) => {
  await setLocale(language, '')
  // The amount here differs from the notice's own on purpose: the text must show 12.50, not 9.
  const data = { sendPlayerUsername: 'AteLorna', areaCurrency: 'PHP', amount: '9' }
  expect(textOf('push_rain_receive', data, '12.5')).toMatch(text)
})
