import { NameList } from '@/api/home/small_home_beans'
import { readJson } from '@/kernel/json'
import { list, of, record, text } from '@/kernel/record'
import { Application } from '@/session/application'
import { locale } from '@/translation/message'

const ENDINGS: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' }
const ordinals = new Intl.PluralRules('en', { type: 'ordinal' })

/** The place of a jackpot winner as a text: "2nd" for draws in English, and "No.2" in all other cases. */
export const rankText = (place: number, isDraw: boolean) =>
  isDraw && /^(en|)$/.test(locale.language)
    ? `${place}${ENDINGS[ordinals.select(place)] ?? 'th'}`
    : `No.${place}`

class Tag extends record({ nameList: list(of(NameList)), slug: text }) {}

/** Reads a game's categories from JSON, and leaves out those without a name in the player's language. */
export const tagsOf = (texts: string[]) =>
  texts.flatMap((json) => {
    try {
      const { nameList, slug } = Tag.fromJson(readJson(json))
      const title = nameList?.find(({ language }) => language === Application.languageCode())?.name
      return title ? { title, slug: slug ?? title } : []
    } catch {
      return []
    }
  })
