import { expect, test, vi } from 'vitest'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { Translator } from './translator'

test.each([
  ['Indonesian', 'id'],
  ['简体中文', 'zh'],
  ['Klingon', 'en'],
])('the server is asked for %s by its code', async (name, code) => {
  const asked = vi.spyOn(ChatMessageRepository, 'translateLanguage').mockResolvedValue('Halo')
  await Object.assign(new Translator(), { languageName: name }).goTranslate('Hello')
  expect(asked).toHaveBeenLastCalledWith('Hello', code)
})
