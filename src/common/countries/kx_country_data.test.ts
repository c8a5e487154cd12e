/*
 * Checks the table of countries by samples, and that no code occurs twice. Codes are compared with
 * their case, so "ph" finds nothing.
 */
import { expect, it } from 'vitest'
import { KxCountryData } from './kx_country_data'

it('finds the currency of a country', () => {
  const rows = KxCountryData.localCountryCodes
  const currency = (code: string) => rows.find((row) => row.code === code)?.currency
  expect(['PH', 'CN', 'PS', 'FI', 'ph'].map(currency)).toEqual(['PHP', 'RMB', 'PKR', 'EUR', undefined])
  expect([rows.length, new Set(rows.map((row) => row.code)).size]).toEqual([217, 217])
  expect(rows.filter((row) => row.mobileArea === 1).map((row) => row.name)).toEqual([
    'Canada',
    'United States',
  ])
})
