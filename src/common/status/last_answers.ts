import { locale } from '@/translation/message'
import { onPlayerReset, session } from '@/session/session'

/**
 * What pages showed last, by what they had asked: a page that is opened again begins with it. It is the player's, and
 * gone with the run.
 */
const answers = new Map<string, unknown>()
onPlayerReset(() => answers.clear())

const keyOf = (question: string) => `${session.user.id} ${locale.language} ${question}`

export const lastAnswer = <Answer>(question: string) => answers.get(keyOf(question)) as Answer | undefined

/** Call it when the question is asked: by the time that the answer comes, someone else may play. */
export function keepAnswer(question: string | undefined) {
  const key = question && keyOf(question)
  return (answer: unknown) => void (key && answers.set(key, answer))
}
