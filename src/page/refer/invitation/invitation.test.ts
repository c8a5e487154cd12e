/*
 * Checks the referral page's controller together with its standing and its claim: failed loads, a
 * logout, and claims. Before each test, a demo player logs in to the test operator and the shared
 * services are put in place anew. The tests then open the page's controller, wait for its state
 * and change the session or the replies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserRepository } from '@/api/account/user_repository'
import { UserService } from '@/api/account/user_service'
import { InvitationRepository } from '@/api/refer/invitation_repository'
import { InvitationSummaryBean } from '@/api/refer/invitation_summary_bean'
import { ViewState } from '@/common/status/view_state'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { locator } from '@/kernel/locator'
import { navigator } from '@/kernel/navigator'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { useOperator } from '@/network/test_operator'
import { BonusDialog } from '@/page/bonus/bonus_dialog'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { ReferEranInvitationController } from '../refer_eran_invitation_controller'
import { Invitation } from './invitation'

useOperator()

const LOST = NetworkErrorType.networkError.toException()
const REFUSED = new NotSuccessException(500, 'Closed')
/**
 * Pages are noted as they open, so that they are closed even if a test fails halfway.
 */
const opened: Invitation[] = []

function open() {
  const invitation = new Invitation()
  opened.push(invitation)
  startController(invitation)
  return invitation
}
/**
 * Only the next call fails. Later ones reach the test operator again.
 */
const fail = (error: Error) =>
  vi.spyOn(InvitationRepository, 'getReferFourRatio').mockRejectedValueOnce(error)
/**
 * Compares the names of the states, so that a failed test reports a word and not a number.
 */
const shows = (invitation: Invitation, state: ViewState) =>
  vi.waitFor(() => expect(ViewState[invitation.viewState]).toBe(ViewState[state]))

beforeEach(async () => {
  const { data } = await UserRepository.userLogin({ account: 'demo', password: 'Demo1234', normal: 1 })
  session.user = UserModel.fromJson(data.data)
  // Tests change the player and his figures, so each one gets its own instances.
  locator.put('UserService', () => new UserService())
  locator.put('ReferEranInvitationController', () => new ReferEranInvitationController())
})
// Taking the pages out also empties the list, so none is closed a second time after the next test.
afterEach(() => opened.splice(0).forEach(closeController))

test('a failed load can be retried; shown data stays after a lost connection, but not after a refusal', async () => {
  fail(LOST)
  const invitation = open()
  await shows(invitation, ViewState.error)
  invitation.retry()
  await shows(invitation, ViewState.idle)

  fail(LOST)
  const again = open()
  // The second page has the ten levels at once, before its own request has failed, so it never
  // needs to show an error.
  expect([again.viewState, again.ratio.levelList?.length]).toEqual([ViewState.idle, 10])
  await again.load()
  await shows(again, ViewState.idle)
  // The same ten levels are on the screen now, yet this failure has to replace them with the
  // error.
  fail(REFUSED)
  await again.load()
  await shows(again, ViewState.error)
})

test("after a logout, the page shows the programme without the player's figures", async () => {
  const invitation = open()
  await shows(invitation, ViewState.idle)
  const { standing } = invitation
  expect([standing.hasAvailableBonus, invitation.agentLevel]).toEqual([true, 6])

  session.user = new UserModel()
  resetPlayer()
  // The page gives -1 for a player without a level, while the summary itself holds null, as
  // checked below.
  await vi.waitFor(() => expect(invitation.agentLevel).toBe(-1))
  await shows(invitation, ViewState.idle)
  expect([standing.hasAvailableBonus, standing.summary.agentLevel]).toEqual([false, null])
})

test('a claim made on another phone leaves nothing to claim', async () => {
  // The toast, the dialog and the login page are replaced, so that the test can tell how each
  // claim ended.
  const told = vi.spyOn(KxToastWidget, 'showWarning').mockReturnValue()
  const paid = vi.spyOn(BonusDialog, 'congratulate').mockReturnValue()
  const page = vi.spyOn(navigator, 'toNamed').mockReturnValue({} as never)
  const invitation = open()
  await shows(invitation, ViewState.idle)
  const { claim, standing } = invitation
  // Noted before the claim, which sets the shown amount to '0' once it is paid.
  const amount = standing.summary.avaliableTotalBonus

  // Not awaited yet, because the busy state can only be seen while the claim runs.
  const isPaid = claim.inviteAndBetCommissionReceive()
  // Busy from the tap on, and not only once the amount has been reloaded.
  expect(claim.isClaiming).toBe(true)
  await isPaid
  expect(paid.mock.calls.map(([bonus, currency]) => [bonus, currency])).toEqual([[amount, 'PHP']])

  // Puts the old amount back, as a phone would show it that knows nothing of the other claim. The
  // claim reloads it first, finds nothing left and only warns.
  standing.summary = new InvitationSummaryBean({ avaliableTotalBonus: amount })
  await claim.inviteAndBetCommissionReceive()
  expect(told).toHaveBeenLastCalledWith('bonus_nothing_yet')
  // Without a login, a claim leads to the login page before it asks the server for anything.
  session.user = new UserModel()
  await claim.inviteAndBetCommissionReceive()
  expect(page).toHaveBeenCalledExactlyOnceWith('/login')
})
