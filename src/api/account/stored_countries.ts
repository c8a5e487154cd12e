import { readJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

export interface StoredCountry {
  areaCode: string
  localeName: string
  mobileArea: string
  /** Its flag, an asset. */
  flagUrl: string
}

/** The country list of the last time that it was fetched. */
export function storedCountries(): StoredCountry[] {
  const text = KxSharedPrefsUtil.getString('country_list')
  return text ? (readJson(text) as StoredCountry[]) : []
}
