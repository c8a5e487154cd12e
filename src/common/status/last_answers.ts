import { locale } from '@/translation/message'
import { onPlayerReset, session } from '@/session/session'

/**
 * The server's answers that pages have shown most recently. A page that is opened again can show its old answer at
 * once. The answers are dropped when the player changes or the app closes.
 */
const answers = new Map<string, unknown>()
onPlayerReset(() => answers.clear())

const keyOf = (question: string) => `${session.user.id} ${locale.language} ${question}`

export const lastAnswer = <Answer>(question: string) => answers.get(keyOf(question)) as Answer | undefined

/**
 * Call this when a request is sent, and then call the returned function with the answer. It stores the answer under
 * the name `question`, for the player who was logged in when the request was sent, even if another one is now.
 */
export function keepAnswer(question: string | undefined) {
  const key = question && keyOf(question)
  return (answer: unknown) => void (key && answers.set(key, answer))
}
