/*
 * Builds the rows for choosing a language or a country by narrowing a full list to what the
 * operator offers. Languages come from the built-in table, countries from two server requests that
 * are joined by area code.
 */
import { RegisterType } from '@/api/account/register_type'
import { UserRepository } from '@/api/account/user_repository'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { languageList } from '@/translation/language_table'
import type { CountryRow } from './show_country_page'

/** The languages that the operator offers; empty if there is only one. */
export function languageRows() {
  // A site without language codes counts as offering none, so the result is empty.
  const codes = session.site.languageCodes?.split(',') ?? []
  if (codes.length < 2) return []
  return languageList
    .filter(({ code }) => codes.includes(code))
    .map((language) => ({ ...language, flagUrl: language.image }))
}

/** The countries whose players can register. With `registerType`, only those with this registration method. */
export async function fetchCountryRows(registerType = RegisterType.noon): Promise<CountryRow[]> {
  // If either request fails, the whole call rejects and nothing is stored.
  const [{ registerMap }, countries] = await Promise.all([
    UserRepository.registerPlatform(),
    UserRepository.getSysCountryList(),
  ])
  // Without a `registerMap`, no country passes the filter below.
  const offered = (registerMap ?? {}) as Record<string, { type: string }[]>
  const rows = countries
    .filter(({ areaCode }) =>
      offered[areaCode]?.some(({ type }) => registerType === RegisterType.noon || type === registerType),
    )
    .map((country) => ({
      ...country,
      name: country.localeName,
      code: country.areaCode,
      phoneCode: `+${country.mobileArea}`,
    }))
  // Not awaited: the caller gets the rows without waiting for the storage.
  void KxSharedPrefsUtil.setJson('_flagDatas', rows)
  return rows
}
