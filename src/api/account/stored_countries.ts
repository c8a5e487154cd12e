import { KxSharedPrefsUtil } from '@/kernel/preferences'

export interface StoredCountry {
  areaCode: string
  localeName: string
  mobileArea: string
  /** Its flag, an asset. */
  flagUrl: string
}

/** The country list of the last time that it was fetched. */
export const storedCountries = () => KxSharedPrefsUtil.getJson<StoredCountry[]>('country_list') ?? []
