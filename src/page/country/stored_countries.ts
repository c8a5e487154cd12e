import type { Country } from '@/api/account/user_repository'
import { readJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'

/** The country list of the last time that it was fetched. */
export const storedCountries = () =>
  readJson(KxSharedPrefsUtil.getString('country_list') || '[]') as Country[]
