/*
 * Lists the languages a player can pick from and carries out a change of language. A row from the
 * list, or a partial one for a language that isn't in it, goes to `changeLanguage`, which stores
 * it in the preferences, has the texts loaded and then announces the change on the event bus. The
 * preferences also hold whether the player made the choice himself, which `isLanguageChosen` reads
 * back.
 */
import { EventBusUtils } from '@/kernel/event_bus'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { setLocale } from './message'

/**
 * Adds the event to the bus's own type, so that the name and data passed to `fire` are checked.
 */
declare module '@/kernel/event_bus' {
  interface Events {
    updateLocale: { language: string; country: string }
  }
}

/** An entry in the list from which the player picks his language. */
export interface KxCountryLanguageModel {
  name: string
  /**
   * The key for lookups, also stored and passed to `setLocale`. That function cuts the code only
   * at "_", so "zh-hk" doesn't count as "zh" and shows English.
   */
  code: string
  translate: string
  /** The file name of the flag, below "assets/flags/". */
  image: string
  /**
   * Independent of the flag: English has "US" here but the flag file for "gb".
   */
  countryCode: string
}

/**
 * All five parameters are strings, so the type check can't notice two that are swapped. Code comes
 * before name here, unlike in the interface.
 */
const row = (
  code: string,
  name: string,
  translate: string,
  countryCode: string,
  image: string,
): KxCountryLanguageModel => ({ name, code, translate, image, countryCode })

/**
 * A row only makes a language selectable. Without a catalogue for its code, `setLocale` shows the
 * English texts.
 */
export const languageList: readonly KxCountryLanguageModel[] = [
  row('de', 'Deutsch', ' 德语 ', 'DE', 'Link-de-iconify-icon.svg'),
  row('en', 'English', ' 英语 ', 'US', 'Link-gb-iconify-icon.svg'),
  row('es', 'Español', ' 西班牙语 ', 'ES', 'Link-es-iconify-icon.svg'),
  row('fil', 'Filipino', ' 菲律宾语 ', 'PH', 'Link-ph-iconify-icon.svg'),
  row('fr', 'Français', ' 法语 ', 'FR', 'Link-fr-iconify-icon.svg'),
  row('hi', 'हिन्दी', ' 印地语 ', 'IN', 'Link-hi-iconify-icon.svg'),
  row('id', 'Indonesian', ' 印尼语 ', 'ID', 'Link-id-iconify-icon.svg'),
  row('ja', ' 日本語 ', ' 日语 ', 'JP', 'Link-jp-iconify-icon.svg'),
  row('ko', '한국어', ' 韩语 ', 'KR', 'Link-kr-iconify-icon.svg'),
  row('pl', 'Polski', ' 波兰语 ', 'PL', 'Link-pl-iconify-icon.svg'),
  row('pt', 'Português', ' 葡萄牙语 ', 'PT', 'Link-pt-iconify-icon.svg'),
  row('ru', 'Pусский', ' 俄语 ', 'RU', 'Link-ru-iconify-icon.svg'),
  row('tr', 'Türkçe', ' 土耳其语 ', 'TR', 'Link-tr-iconify-icon.svg'),
  row('vi', 'Tiếng Việt', ' 越南语', 'VN', 'Link-vn-iconify-icon.svg'),
  row('zh', ' 简体中文 ', ' 简体中文 ', 'CN', 'Link-cn-iconify-icon.svg'),
  row('zh-hk', ' 繁体中文 ', ' 繁体中文 ', 'HK', 'Link-cn-hk-iconify-icon.svg'),
  row('fi', 'Suomen', ' 芬兰语 ', 'FI', 'Link-fi-iconify-icon.svg'),
  row('ar', 'العربية', ' 阿拉伯语 ', 'SA', 'Link-sa-iconify-icon.svg'),
  row('th', 'ไทย', ' 泰语 ', 'TH', 'Link-vi-iconify-icon.svg'),
  row('ur', 'اردو', ' 乌尔都语 ', 'PK', 'Link-pk-iconify-icon.svg'),
  row('km', 'ភាសាខ្មែរ', ' 高棉语 ', 'KH', 'Link-kh-iconify-icon.svg'),
  row('bn', 'বাংলা', ' 孟加拉语 ', 'BD', 'Link-bd-iconify-icon.svg'),
  row('ne', 'नेपाली', ' 尼泊尔 ', 'NP', 'Link-np-iconify-icon.svg'),
  row('no', 'Norsk', ' 挪威语 ', 'NO', 'Link-no-iconify-icon.svg'),
  row('it', 'Italiano', ' 意大利语 ', 'IT', 'Link-it-iconify-icon.svg'),
  row('nl', 'Nederlands', ' 荷兰语 ', 'NL', 'Link-nl-iconify-icon.svg'),
  row('lu', 'Lëtzebuergesch', ' 卢森堡语 ', 'LU', 'Link-lu-iconify-icon.svg'),
  row('ga', 'Éire', ' 爱尔兰语 ', 'IE', 'Link-ie-iconify-icon.svg'),
  row('lt', 'lietuvių kalba', ' 立陶宛语 ', 'LT', 'Link-lt-iconify-icon.svg'),
  row('lv', 'latviešu valoda', ' 拉脱维亚语 ', 'LV', 'Link-lv-iconify-icon.svg'),
  row('et', 'Eesti keel', ' 爱沙尼亚语 ', 'EE', 'Link-ee-iconify-icon.svg'),
  row('sk', 'Slovenský jazyk', ' 斯洛伐克语 ', 'SK', 'Link-sk-iconify-icon.svg'),
  row('sl', 'Slovenščina', ' 斯洛文尼亚语 ', 'SI', 'Link-si-iconify-icon.svg'),
  row('el', 'Ελληνικά', ' 希腊语 ', 'GR', 'Link-gr-iconify-icon.svg'),
  row('mt', 'Malti', ' 马耳他语 ', 'MT', 'Link-mt-iconify-icon.svg'),
  row('hr', 'Hrvatski jezik', ' 克罗地亚语 ', 'HR', 'Link-hr-iconify-icon.svg'),
  row('bg', 'Български език', ' 保加利亚语 ', 'BG', 'Link-bg-iconify-icon.svg'),
  row('cs', 'Čeština', ' 捷克语 ', 'CZ', 'Link-cz-iconify-icon.svg'),
  row('hu', 'Magyar', ' 匈牙利语 ', 'HU', 'Link-hu-iconify-icon.svg'),
  row('is', 'Íslenska', ' 冰岛语 ', 'IS', 'Link-is-iconify-icon.svg'),
  row('ro', 'limba română', ' 罗马尼亚语 ', 'RO', 'Link-ro-iconify-icon.svg'),
  row('sv', 'Svenska', ' 瑞典语 ', 'SE', 'Link-se-iconify-icon.svg'),
  row('ca', 'Català', ' 加泰罗尼亚语 ', 'AD', 'Link-ad-iconify-icon.svg'),
]

export class KxCountryLanguageUtils {
  /**
   * Built once from the list when the module loads, so the list has to stand above it. If two rows
   * shared a code, the later one would win.
   */
  static readonly languages = new Map(languageList.map((language) => [language.code, language]))
}

/**
 * The code must match exactly: "en" finds a row, while "EN" and "en_US" give `null`.
 */
export const languageRow = (code: string) => KxCountryLanguageUtils.languages.get(code) ?? null

/** Stores the player's language. If the app doesn't know the language, the name, flag and country are empty. */
export function saveLanguage({
  code,
  name = '',
  image = '',
  countryCode = '',
}: Partial<KxCountryLanguageModel>) {
  // The code is stored under two names, which have to stay equal. None of these writes is awaited,
  // so callers don't learn when they finish.
  void KxSharedPrefsUtil.setString('language', code ?? '')
  void KxSharedPrefsUtil.setString('languageCode', code ?? '')
  // An empty name is written as well, so that nothing of the previous language remains.
  void KxSharedPrefsUtil.setString('languageName', name)
  void KxSharedPrefsUtil.setString('languageUrl', image)
  void KxSharedPrefsUtil.setString('countryCode', countryCode)
}

const CHOSEN = 'isLanguageChosen'
/**
 * Whether the player has chosen the language himself. If not, it follows changes of the phone's language while the app is
 * open.
 */
export const isLanguageChosen = () => KxSharedPrefsUtil.getBool(CHOSEN) ?? false

/**
 * Changes the language on all open pages, and stores it for the next start. `isChosen`: the player has chosen it
 * himself.
 */
export async function changeLanguage(row: Partial<KxCountryLanguageModel>, isChosen = false) {
  const { code: language = '', countryCode: country = '' } = row
  // Storing comes before loading, so the choice is kept even if the texts can't be loaded now.
  saveLanguage(row)
  // Also writes `false`: a change without `isChosen` cancels an earlier choice by the player.
  void KxSharedPrefsUtil.setBool(CHOSEN, isChosen)
  await setLocale(language, country)
  // Fired after the wait, so that listeners already get the new texts. The event carries the code
  // as it was given: for "iw" it says "iw", while `locale.language` is "he".
  EventBusUtils.fire('updateLocale', { language, country })
}
