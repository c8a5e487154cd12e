import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { State } from '@/kernel/controller'
import { shared } from '@/kernel/requests'
import { session } from '@/session/session'
import { languageList } from '@/translation/language_table'

export const FAILED = 'Translation failed'
/** How long the player must wait before he can change the language again. */
const REST = 4000

/** Translates messages into the language that the player has chosen. The server stores that choice. */
export class Translator extends State {
  /** `null` until it has loaded. */
  languageName: string | null = null
  private _changed = 0

  /** Loads all languages, and which one the player has chosen. */
  fetchLanguageList = shared(async () => {
    const languages = await ChatMessageRepository.getTranslateLanguageList()
    this.languageName = languages.find(({ status }) => status === 1)?.language ?? 'English'
    return languages
  })

  /** Changes the language, and shows the player whether that worked. Resolves to `true` if it did. */
  async setLanguage(language: string) {
    if (Date.now() - this._changed < REST) {
      KxToastWidget.showError('Too many requests, please try again later')
      return false
    }
    this._changed = Date.now()
    try {
      await ChatMessageRepository.setTranslateLanguage(language)
    } catch {
      KxToastWidget.showWarning('Setting failed, please try again later')
      return false
    }
    this.languageName = language
    KxToastWidget.showSuccess('chat_translate_tips')
    return true
  }

  async goTranslate(text: string) {
    try {
      if (this.languageName === null && session.isLoggedIn) await this.fetchLanguageList()
      const code = languageList.find(({ name }) => name.trim() === this.languageName)?.code ?? 'en'
      return (await ChatMessageRepository.translateLanguage(text, code)) || FAILED
    } catch {
      return FAILED
    }
  }
}
