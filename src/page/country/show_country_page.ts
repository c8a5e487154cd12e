import type { RegisterType } from '@/api/account/register_type'
import { navigator, type Opened } from '@/kernel/navigator'
import type { TextKey } from '@/translation/message'

/** A country or a language to choose. */
export interface CountryRow {
  name: string
  code: string
  /** An asset key; that of a language without the folder. */
  flagUrl: string
}

export interface CountryPageOptions<T extends CountryRow = CountryRow> {
  /** Offers the site's languages, and switches the app to the chosen one. */
  isLanguage?: boolean
  /** The countries to offer; without them, those in which the site takes registrations. */
  regitserFlags?: T[]
  /** Of those, only the ones with this way of registering. */
  registerType?: RegisterType
  title?: TextKey
}

/** Has the player choose a country or a language; `currentName` is the present choice. */
export function showCountryPage<T extends CountryRow = CountryRow>(
  currentName: string,
  options: CountryPageOptions<T> = {},
) {
  return navigator.to(() => import('./country_select_page.vue'), { currentName, ...options }) as Opened<T>
}
