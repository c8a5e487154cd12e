/*
 * Plays two endings of `setIgnored` with mocked server calls: an answer that gets lost after the
 * server has acted, and a refusal. The `ignored` set stands for the server's list, which
 * `checkIgnore` reads.
 */
import { expect, test, vi } from 'vitest'
import { KxMonitorNetwor } from '@/platform/kx_monitor_networ'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { ChatMessageRepository } from './chat_message_repository'
import { setIgnored } from './ignoring'

test('a player was ignored even if the answer got lost; a refusal is shown', async () => {
  const toast = vi.spyOn(KxToastWidget, 'showError').mockReturnValue()
  vi.spyOn(KxMonitorNetwor, 'isNetwork').mockResolvedValue(true)
  const ignored = new Set<string>()
  vi.spyOn(ChatMessageRepository, 'checkIgnore').mockImplementation(async (name) => ignored.has(name))
  // Adds the name before it throws, so the call fails while a later `checkIgnore` already finds
  // the player ignored.
  vi.spyOn(ChatMessageRepository, 'chatIgnore').mockImplementation(async (name) => {
    ignored.add(name)
    throw NetworkErrorType.networkError.toException()
  })
  const refusal = new NotSuccessException(500, 'You do not ignore this player')
  // With the name in the set, `checkIgnore` gives true where false is wanted, so the refusal can't
  // pass for done.
  ignored.add('Nobody')
  vi.spyOn(ChatMessageRepository, 'chatUnIgnore').mockRejectedValue(refusal)

  const done = vi.fn()
  expect(await setIgnored('IslaVerde', true, { onDone: done })).toBe('done')
  expect(await setIgnored('Nobody', false, { onDone: done })).toBe('failed')
  expect(done).toHaveBeenCalledOnce()
  expect(toast).toHaveBeenCalledExactlyOnceWith('You do not ignore this player')
})
