import { logger } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { Application } from '@/session/application'
import { languageRow, saveLanguage } from '@/translation/language_table'
import { setLocale } from '@/translation/message'

/** The saved language wins; the first start takes the device's, when the table knows it, and keeps it. */
export async function loadCountryData() {
  let language = KxSharedPrefsUtil.getString('language') ?? ''
  let country = KxSharedPrefsUtil.getString('countryCode') ?? ''
  const device = await Application.readDeviceLocale()
  if (!language) {
    country = device.country
    const row = languageRow(device.language)
    if (row) {
      language = row.code
      country = row.countryCode
      saveLanguage(row)
    }
  }
  logger.logs(`language======${language}=====================`)
  await setLocale(language, country)
}
