import type { ChatMessageBean } from '@/api/chat/chat_message_bean'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { FAILED } from '../translation/translator'

const ATTEMPTS = 3

/** Shows a translation below a message. If it fails, the player can retry a few times. */
export async function translateMessage(
  message: ChatMessageBean,
  translate: (text: string) => Promise<string>,
) {
  message.canTranslate = false
  message.showTranslation = true
  message.translateCount++
  if (message.translateCount <= ATTEMPTS) {
    message.translatedText = ''
    message.translatedText = (await translate(message.text ?? '')) || FAILED
  } else {
    message.translatedText = FAILED
    KxToastWidget.showWarning('Maximum number of translations has been reached')
  }
  message.canTranslate = message.translatedText === FAILED
}
