import { KxSharedPrefsUtil } from '@/kernel/preferences'

export interface StoredCountry {
  areaCode: string
  localeName: string
  mobileArea: string
  /** The path of the flag's picture among the app's own files. */
  flagUrl: string
}

/** The country list that was most recently loaded from the server. */
export const storedCountries = () => KxSharedPrefsUtil.getJson<StoredCountry[]>('country_list') ?? []
