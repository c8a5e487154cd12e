import type { RegisterType } from '@/api/account/register_type'
import { navigator, type Opened } from '@/kernel/navigator'
import type { TextKey } from '@/translation/message'

/** A country or a language in the list. */
export interface CountryRow {
  name: string
  code: string
  /** The asset key of the flag. Languages have only the file name, without its folder. */
  flagUrl: string
}

export interface CountryPageOptions<T extends CountryRow = CountryRow> {
  /** Lists languages instead of countries, and switches the app to the chosen one. */
  isLanguage?: boolean
  /** The countries to offer. If not set, the page loads all countries whose players can register. */
  regitserFlags?: T[]
  /** Lets the page load only the countries whose players can register in this way, for example by e-mail. */
  registerType?: RegisterType
  title?: TextKey
}

/** Opens the page to choose a country or a language. `currentName` is the current choice. */
export function showCountryPage<T extends CountryRow = CountryRow>(
  currentName: string,
  options: CountryPageOptions<T> = {},
) {
  return navigator.to(() => import('./country_select_page.vue'), { currentName, ...options }) as Opened<T>
}
