import type { PlatformEntity } from '@/api/user/platform_entity'
import { UserRepository } from '@/api/user/user_repository'
import { writeJson } from '@/kernel/json'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { session } from '@/session/session'
import { languageList } from '@/translation/language_table'
import { RegisterType } from './register_state'
import type { CountryRow } from './show_country_page'

/** The languages of the site; none when it names but one. */
export function languageRows() {
  const codes = session.site.languageCodes?.split(',') ?? []
  if (codes.length < 2) return []
  return languageList
    .filter(({ code }) => codes.includes(code))
    .map((language) => ({ ...language, flagUrl: language.image }))
}

/** The countries in which the site takes registrations; none when it does not answer. */
export async function fetchCountryRows(registerType = RegisterType.noon): Promise<CountryRow[]> {
  let platform: PlatformEntity | undefined
  await UserRepository.registerPlatform((answer) => (platform = answer))
  const offered = platform?.registerMap as Record<string, { type: string }[]> | undefined
  if (!offered) return []
  const rows = (await UserRepository.getSysCountryList())
    .filter(({ areaCode }) =>
      offered[areaCode]?.some(({ type }) => registerType === RegisterType.noon || type === registerType),
    )
    .map((country) => ({
      ...country,
      name: country.localeName,
      code: country.areaCode,
      phoneCode: `+${country.mobileArea}`,
    }))
  void KxSharedPrefsUtil.setString('_flagDatas', writeJson(rows))
  return rows
}
