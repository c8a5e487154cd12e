/*
 * Checks the translation files against a list of keys, the English texts and some prescribed
 * wordings. The files are loaded by pattern when the module starts, so a new language is tested as
 * soon as its file exists. For each language, `keysOf` decides which keys it must hold, and
 * `faultsOf` then compares each text it does hold with the rules and with English. Two more tests
 * compare the extra files with each other and search the source code for the wordings.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import allKeys from './fixtures/keys.json'
import exceptions from './fixtures/exceptions.json'
import { wordings } from './wordings'

type Texts = Record<string, string>
const catalogues = import.meta.glob<Texts>('./*.json', { eager: true, import: 'default' })
const fixedTexts = import.meta.glob<Texts>('./fixtures/fixed/*.json', { eager: true, import: 'default' })

const extras = import.meta.glob<Texts>('./extra/*.json', { eager: true, import: 'default' })

const english = catalogues['./en.json']!
/**
 * Other languages must leave these keys out, or they are reported as unknown. The app then falls
 * back to English for them.
 */
const onlyEnglish = ['auth_multiple_old_password_error', 'common_multiple_inactive', 'varez_multiple_loading']
const onlyEnglishAndChinese =
  /^(hidden_blances|select_the_starting_year|start_date|end_date|(won_the|reached_ranking)_jackpot_\w+)$/
/**
 * For "th", "start_date" is dropped from the wanted keys; for "zh_CN" it stays.
 */
const keysOf = (tag: string) =>
  allKeys.filter(
    (key) =>
      tag === 'en' || !(onlyEnglish.includes(key) || (tag !== 'zh_CN' && onlyEnglishAndChinese.test(key))),
  )

/**
 * One letter of the script is enough, so Latin names may stand inside a text. Languages in Latin
 * script have no entry here, which `faultsOf` uses to tell them apart.
 */
const scripts: Record<string, RegExp> = {
  hi: /\p{Script=Devanagari}/u,
  ar: /\p{Script=Arabic}/u,
  th: /\p{Script=Thai}/u,
  km: /\p{Script=Khmer}/u,
  zh_CN: /\p{Script=Han}/u,
}
const severalLines = [
  'chat_multiple_post_room_2',
  'popup_multiple_scan_download',
  'freeSpin_multiple_popup_spin_first_tip',
  'freeSpin_multiple_exceed',
]
/** Texts with the minimum age of 18, which the Khmer translation writes in Khmer digits. */
const khmerDigits = ['auth_agree_text', 'agreeTerms1']

/**
 * Keeps the order, because some functions fill placeholders by position: "{a} of {b}" gives "{a}
 * {b}", and a translation that swaps them is reported.
 */
const placeholders = (text: string) => (text.match(/\{[^}]*\}|%s/g) ?? []).join(' ')
/** Finds placeholders that touch a word, as in "on{date}". "V{level}" and "{times}x" are allowed. */
const joined = /[\p{L}\d](?<!\bV)(\{|%s)|(\}|%s)(?!x\b)[\p{L}\d]/u
/**
 * " Hi  " gives "1 before, 2 after".
 */
const outerBlanks = (text: string) =>
  `${text.search(/\S/)} before, ${text.length - text.trimEnd().length} after`

function* faultsOf(tag: string, key: string, text: string, fixed: string | undefined) {
  const source = english[key]!
  const allowed = (exceptions as Record<string, Record<'same' | 'blank', string[]>>)[tag]

  if (!text.trim()) yield 'is empty'
  if (fixed !== undefined && text !== fixed) yield `must read ${JSON.stringify(fixed)}`
  if (/<\/?\w|&#?\w+;/.test(text)) yield 'holds markup'
  // `\d` covers only 0 to 9, so the lookahead leaves the digits of other scripts, such as "១៨".
  if (/(?!\d)\p{Nd}/u.test(text) && !(tag === 'km' && khmerDigits.includes(key)))
    yield 'holds digits beyond 0 to 9'
  if (text !== text.normalize() && tag === 'vi') yield 'is not in normal form C'
  if (text.includes('\n') !== (tag === 'en' && severalLines.includes(key)))
    yield 'has a line break too many or too few'
  // The remaining checks compare with English, which would report each English text as
  // untranslated.
  if (tag === 'en') return

  if (placeholders(text) !== placeholders(source))
    yield `has the placeholders ${placeholders(text) || 'none'} instead of ${placeholders(source) || 'none'}`
  if (outerBlanks(text) !== outerBlanks(source) && !allowed?.blank.includes(key))
    yield `has the outer blanks ${outerBlanks(text)} instead of ${outerBlanks(source)}`
  if (!scripts[tag] && fixed === undefined && joined.test(text)) yield 'joins a value to a word'
  // Without a listed script the optional call gives `undefined`, not `false`, so only equality
  // with English counts.
  if ((text === source || scripts[tag]?.test(text) === false) && !allowed?.same.includes(key))
    yield 'is not translated'
}

const tags = Object.keys(catalogues).map((file) => file.slice('./'.length, -'.json'.length))

test.each(tags)('%s is complete and correct', (tag) => {
  const catalogue = catalogues[`./${tag}.json`] ?? {}
  const fixed = fixedTexts[`./fixtures/fixed/${tag}.json`] ?? {}
  const wanted = keysOf(tag)

  // One comparison of all three lists shows every problem of a language in a single failure.
  expect({
    missing: wanted.filter((key) => !(key in catalogue)),
    unknown: Object.keys(catalogue).filter((key) => !wanted.includes(key)),
    faults: wanted
      .filter((key) => key in catalogue)
      .flatMap((key) =>
        [...faultsOf(tag, key, catalogue[key]!, fixed[key])].map((fault) => `${key} ${fault}`),
      ),
  }).toEqual({ missing: [], unknown: [], faults: [] })
})

test('every language has the same texts beyond its catalogue', () => {
  const keys = Object.keys(extras['./extra/en.json']!).sort()
  expect(Object.keys(extras)).toHaveLength(tags.length)
  for (const [file, texts] of Object.entries(extras))
    expect([file, Object.keys(texts).sort()]).toEqual([file, keys])
})

test('the code uses all texts that the wordings translate', () => {
  // The translation folder is left out because the wordings themselves stand there and would
  // always be found.
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue)$/.test(file) && !file.startsWith('translation'))
    .map((file) => readFileSync(`src/${file}`, 'utf8'))
    .join()
  expect(Object.keys(wordings).filter((words) => !sources.includes(words))).toEqual([])
})
