/*
 * Checks which texts a message shows in a language, and which badges and buttons its status,
 * attachment and amount lead to.
 */
import { expect, test } from 'vitest'
import { offersOf, textsOf } from './message_texts'
import { MessageModel } from './notification_beans'

test('a message keeps its letters and loses what cannot be shown', () => {
  const data = [
    { language: 'en', title: '', context: ' One\r\ntwo\u0007\uFEFF ', sing: 'K' },
    { language: 'en', title: 'Later title', context: 'Other', sing: '' },
    { language: 'zh', title: '礼物', context: '祝你好运 👩‍🚀', sing: '' },
  ]
  const message = MessageModel.fromJson({ data })
  // The empty first title is skipped in favour of the next English entry. The line break becomes
  // one space before control characters are removed; otherwise the words would join.
  expect(textsOf(message, 'en')).toEqual({ title: 'Later title', context: 'One two', sing: 'K' })
  expect(textsOf(message, 'zh')).toEqual({ title: '礼物', context: '祝你好运 👩‍🚀', sing: '' })
  expect(textsOf(new MessageModel(), 'en')).toEqual({ title: '', context: '', sing: '' })
})

const [GIFT, NEW, RECEIVE, DELETE] = ['hasGift', 'isNew', 'canReceive', 'canDelete']
test.each([
  [0, true, '10', [GIFT, RECEIVE]],
  [2, true, '10', [GIFT, RECEIVE]],
  [3, true, '10', [DELETE]],
  [0, false, null, [NEW, DELETE]],
  [1, false, null, [DELETE]],
  [1, true, '10', [GIFT]],
  [null, null, null, [DELETE]],
])('status %s, attachment %s, amount %s: %o', (status, isAttachment, amount, shown) => {
  const offers = Object.entries(offersOf(new MessageModel({ status, isAttachment, amount })))
  const on = offers.filter(([, value]) => value).map(([name]) => name)
  // `hasReward` and `isReceived` are left out here. The names in each row must follow the key
  // order of `offersOf`, as the arrays are compared in order.
  expect(on.filter((name) => [GIFT, NEW, RECEIVE, DELETE].includes(name))).toEqual(shown)
})
