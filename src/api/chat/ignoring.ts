/*
 * Ignores a player, or stops ignoring him, through `attempt`, which gets the request and a way to
 * ask whether the wanted state is reached.
 */
import { type Attempt, attempt } from '@/network/attempt'
import { ChatMessageRepository } from './chat_message_repository'

export const setIgnored = (name: string, ignores: boolean, shown: Pick<Attempt, 'onDone' | 'onRefused'>) =>
  attempt({
    key: `${ignores ? 'ignore' : 'no longer ignore'} ${name}`,
    send: () => (ignores ? ChatMessageRepository.chatIgnore(name) : ChatMessageRepository.chatUnIgnore(name)),
    // If `ignores` is false, the answer false means done.
    isDone: async () => (await ChatMessageRepository.checkIgnore(name)) === ignores,
    ...shown,
  })
