/*
 * Checks two things about `Translator`: the code that `goTranslate` sends for a language name, and
 * what happens when loading the player's language fails. The repository's methods are spied on, so
 * the tests see the arguments that would go to the server.
 */
import { expect, test, vi } from 'vitest'
import { TranslateBean } from '@/api/chat/chat_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { FAILED, Translator } from './translator'

// Klingon stands for a name without a match in the language table, for which `goTranslate` falls
// back to `en`.
test.each([
  ['Indonesian', 'id'],
  ['简体中文', 'zh'],
  ['Klingon', 'en'],
])('the server is asked for %s by its code', async (name, code) => {
  const asked = vi.spyOn(ChatMessageRepository, 'translateLanguage').mockResolvedValue('Halo')
  // With `languageName` already set, `goTranslate` skips loading the list.
  await Object.assign(new Translator(), { languageName: name }).goTranslate('Hello')
  expect(asked).toHaveBeenLastCalledWith('Hello', code)
})

test('messages are translated into the chosen language, even if it could not be loaded at first', async () => {
  session.user = new UserModel({ id: 7, token: 'token' })
  const asked = vi.spyOn(ChatMessageRepository, 'translateLanguage').mockClear().mockResolvedValue('Hola')
  vi.spyOn(ChatMessageRepository, 'getTranslateLanguageList')
    .mockRejectedValueOnce(new Error('No line'))
    .mockResolvedValue([new TranslateBean({ language: 'Español', status: 1 })])
  const translator = new Translator()
  // The failed load leaves `languageName` at `null`, so nothing is translated into a wrong
  // language, and the next call loads again.
  expect([await translator.goTranslate('Hello'), asked.mock.calls]).toEqual([FAILED, []])
  expect(await translator.goTranslate('Hello')).toBe('Hola')
  expect(asked).toHaveBeenLastCalledWith('Hello', 'es')
})
