/*
 * Logs in to the test operator, claims a reward behind the list's back, and then claims it again
 * through the list. The list must end up showing the reward as received.
 */
import { expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { offersOf } from '@/api/notification/message_texts'
import { NotificationRepository } from '@/api/notification/notification_repository'
import { ReportEvent } from '@/api/report/report_event'
import { Controller } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { Messages } from './messages'

useOperator()
vi.spyOn(ReportEvent, 'submit').mockResolvedValue()

test('a reward that was claimed on another phone is no longer offered', async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  // `load` chains a `catch` to this call, so it has to return a promise.
  class Home extends Controller {
    unReadCount = async () => {}
  }
  locator.put('HomeController', () => new Home() as never)

  const messages = new Messages()
  await messages.load()
  // Searched anew at each call, because a reload can replace the rows.
  const gift = () => messages.list.rows.find((message) => message.amount === '20')!
  expect(offersOf(gift()).canReceive).toBe(true)
  // This bypasses `messages`, whose row still offers the reward when the next line claims it.
  await new NotificationRepository().messageReceive(gift().id!)
  await messages.messageReceive(gift())
  expect(offersOf(gift())).toMatchObject({ canReceive: false, isReceived: true })
})
