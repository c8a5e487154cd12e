/*
 * Checks the rules behind the identity forms: masking, dates, e-mail warnings, file limits and the
 * lookup of the account's country. Most cases are tables of input and expected result. The masking
 * and date tables also check the way back, from the shown text to the original or to the one that
 * is sent. The last test writes the country list to the stored preferences.
 */
import { expect, test } from 'vitest'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { emailWarning } from './email_warning'
import { KycAccountBean } from './kyc_beans'
import { convertDate, dayFirst, shownDate } from './kyc_dates'
import { handleLoadingDescr, pictureFault } from './kyc_pictures'
import {
  hideMostOfEmail,
  hideMostOfPhone,
  obfuscateEmail,
  obfuscatePhoneNumber,
  obfuscateString,
  wholeText,
} from './masked_texts'

test.each([
  [obfuscatePhoneNumber, '9171234567', '917***4567'],
  [obfuscatePhoneNumber, '123456', '1***56'],
  [obfuscatePhoneNumber, '12345', '1***5'],
  [obfuscatePhoneNumber, '1', '1***1'],
  [obfuscateEmail, 'john.smith@mail.com', 'john***@mail.com'],
  [obfuscateEmail, 'jo@mail.com', 'jo***@mail.com'],
  [obfuscateEmail, 'john@mail', 'john@mail'],
  [obfuscateString, 'AB123456', 'AB***456'],
  [obfuscateString, '1234', '***4'],
  [obfuscateString, '12', '***'],
  [obfuscateString, '', ''],
  [hideMostOfPhone, '91712345678', '91***78'],
  [hideMostOfPhone, '9171', '9171'],
  [hideMostOfEmail, 'john.smith@mail', 'john***@mail'],
  [hideMostOfEmail, 'joe@mail.com', 'joe***@mail.com'],
  [hideMostOfEmail, 'joe', 'joe'],
])('%o hides the middle of "%s"', (hide, text, shown) => {
  expect(hide(text)).toBe(shown)
  // If the player hasn't changed the masked text, the original text is returned.
  expect(wholeText(shown, text, shown)).toBe(text)
})

test('a typed text is used as it is, and an edited mask gives null', () => {
  // The arguments are the typed text, the original and its mask.
  expect(wholeText('9181112222', '9171234567', '917***4567')).toBe('9181112222')
  // The stars remain but the text no longer equals the mask, so the full number can't be known.
  expect(wholeText('918***4567', '9171234567', '917***4567')).toBeNull()
})

// Day and month are both at most 12 in each row, so swapping them would give another valid date
// and fail the comparison.
test.each([
  ['1990-11-05', '11/05/1990', '1990-11-05'],
  ['05-11-1990', '11/05/1990', '1990-11-05'],
  ['1990-11-05 00:00:00', '11/05/1990', '1990-11-05'],
  ['2/9/2000', '02/09/2000', '2000-02-09'],
])('%s is shown as %s and sent as %s', (stored, shown, sent) => {
  expect([shownDate(stored), convertDate(shown)]).toEqual([shown, sent])
  expect(shownDate(dayFirst(shown))).toBe(shown)
})

test('an invalid date is not shown, and never sent', () => {
  // February 1990 has 28 days, so the 31st is rejected although the text fits the pattern.
  expect(['31-02-1990', '1990', '', null].map(shownDate)).toEqual(['', '', '', ''])
  expect(() => convertDate('02/31/1990')).toThrow()
})

// Only a dot after the last @ counts, so 'a.b@c' still lacks one. An empty field gets no warning.
test.each([
  ['a@b.c', null],
  ['a.b@c', 'auth_email_dot_missing'],
  ['ab.com', 'auth_email_at_missing'],
  ['a@b', 'auth_email_dot_missing'],
  ['a@b.', 'auth_email_end_missing'],
  ['', null],
])('the e-mail address "%s" gets the warning %s', (email, warning) => {
  expect(emailWarning(email)).toBe(warning)
})

test('files are checked by name and size, and their progress is shown in figures', () => {
  const limit = 5 * 1024 * 1024
  // Exactly 5 MB still passes, and the case of the extension doesn't matter.
  expect(['a.PNG', 'b.jpeg', 'c.pdf'].map((name) => pictureFault(name, limit))).toEqual([null, null, null])
  expect(pictureFault('a.gif', 1)).toBe('auth_file_format_error')
  expect(pictureFault('a.png', limit + 1)).toBe('auth_file_size_error')
  // 524,288 / 1024 is 512, and 524,288 of 2,000,000 is 26.2144 %.
  expect(handleLoadingDescr(2_000_000, 524_288)).toEqual({ descr: '512.00KB', percent: '26.21%' })
  // With a total of 0 the share is shown as 0, not as the NaN of 0 / 0.
  expect(handleLoadingDescr(0, 0)).toEqual({ descr: '0B', percent: '0.00%' })
})

test('an account keeps its contacts when its country is not in the list', () => {
  const account = { areaCode: 'PH', email: 'a@b.c', verifyEmail: 1 }
  // The country is looked up once, when the record is built. So this check must come before the
  // list is stored, and the one below builds a new record to see it.
  expect(KycAccountBean.fromJson(account)).toMatchObject({ ...account, countryImg: null, localeName: null })
  const country = { areaCode: 'PH', localeName: 'Philippines', flagUrl: 'assets/flags/ph.svg' }
  // Not awaited, so the next line relies on the value being readable at once. The `catch` keeps a
  // failed write from becoming an unhandled rejection.
  void KxSharedPrefsUtil.setString('country_list', JSON.stringify([country])).catch(() => {})
  expect(KycAccountBean.fromJson(account)).toMatchObject({
    countryImg: country.flagUrl,
    localeName: 'Philippines',
  })
})
