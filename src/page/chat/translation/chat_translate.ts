import { navigator } from '@/kernel/navigator'

export const ChatTranslate = {
  /** Opens the rules of the chat, or the choice of the language into which messages are translated. */
  showChatBottomSheet: (rules: boolean) =>
    navigator.sheet(rules ? () => import('./chat_rules.vue') : () => import('./language_choice.vue')),
}
