import { type Order, place, traceIf } from '@/network/orders'
import { ChatMessageRepository } from './chat_message_repository'

/** Who has the player before him, and not only his name, wants it so however it comes about: `known` is empty then. */
export const setIgnored = (
  name: string,
  ignores: boolean,
  order: Pick<Order<void>, 'done' | 'known' | 'refused'>,
) =>
  place({
    wish: `${ignores ? 'ignore' : 'no longer ignore'} ${name}`,
    send: () => (ignores ? ChatMessageRepository.chatIgnore(name) : ChatMessageRepository.chatUnIgnore(name)),
    look: async () => traceIf((await ChatMessageRepository.checkIgnore(name)) === ignores),
    repeats: 'once',
    ...order,
  })
