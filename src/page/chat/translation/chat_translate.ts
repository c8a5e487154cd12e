import { navigator } from '@/kernel/navigator'

export const ChatTranslate = {
  /** The rules of the chat, or the choice of the language that messages are translated into. */
  showChatBottomSheet: (rules: boolean) =>
    navigator.sheet(rules ? () => import('./chat_rules.vue') : () => import('./language_choice.vue')),
}
