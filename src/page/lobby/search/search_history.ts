import { KxSharedPrefsUtil } from '@/kernel/preferences'

const HISTORY = 'searchHistory'
const LONGEST = 10

/** The words that have found something on this phone, the oldest first. */
export class SearchHistory {
  static getHistory = async () => (await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []

  /** A word that was there already becomes the newest. */
  static async addToHistory(word: string) {
    const words = await SearchHistory.getHistory()
    // Before anything else: a full history has lost its oldest word even when the new one is known.
    if (words.length >= LONGEST) words.shift()
    // The search doesn't tell "Dragon" from "dragon".
    const isOther = (other: string) => other.toLowerCase() !== word.toLowerCase()
    await SearchHistory._store([...words.filter(isOther), word])
  }

  static async deleteSomeoneWord(word: string) {
    const words = await SearchHistory.getHistory()
    await SearchHistory._store(words.filter((other) => other !== word))
  }

  static clearHistory = () => SearchHistory._store([])

  private static _store = (words: string[]) => KxSharedPrefsUtil.setStringList(HISTORY, words)
}
