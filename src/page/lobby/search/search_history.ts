import { KxSharedPrefsUtil } from '@/kernel/preferences'

const HISTORY = 'searchHistory'
const LONGEST = 10

/** Stores the searches on this phone that had results, the oldest first. */
export class SearchHistory {
  static getHistory = async () => (await KxSharedPrefsUtil.getStringList(HISTORY)) ?? []

  /** Stores a word as the newest one. If it was stored before, it moves to the end of the list. */
  static async addToHistory(word: string) {
    const words = await SearchHistory.getHistory()
    // A full history loses its oldest word even if the new one is stored already.
    if (words.length >= LONGEST) words.shift()
    // "Dragon" and "dragon" are the same search.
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
