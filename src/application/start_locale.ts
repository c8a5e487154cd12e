import { logger } from '@/kernel/logger'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { Application } from '@/session/application'
import { languageRow, saveLanguage } from '@/translation/language_table'
import { setLocale } from '@/translation/message'

/**
 * Sets the stored language. At the first start there is none: the device's language is used and stored, if the app
 * knows it.
 */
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
