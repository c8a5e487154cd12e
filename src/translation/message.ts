import { shallowRef } from 'vue'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { onceConnected } from '@/platform/connectivity'
import en from './en.json'
import extra from './extra/en.json'

type Catalogue = ReadonlyMap<string, string>
type AreaOf<Key> = Key extends `${infer Word}_${string}` ? Word : never

export type TextKey = keyof typeof en | keyof typeof extra

/** Accepts any text, except a literal that looks like a text key but isn't one. Such a literal is a misspelt key. */
export type Checked<T extends string> = T extends TextKey
  ? T
  : {} extends Record<T, 1> // keys put together at run time
    ? T
    : T extends `${AreaOf<TextKey>}_${string}`
      ? 'No catalogue holds this key'
      : T

type Fetch = () => Promise<Record<string, string>>
const english: Catalogue = new Map(Object.entries({ ...en, ...extra }))

/**
 * Additional texts of each language. Their files have the same names as the main text files, but are in the folder
 * `extra`.
 */
const extras = import.meta.glob<Record<string, string>>(['./extra/*.json', '!./extra/en.json'], {
  import: 'default',
})
const both = (texts: Fetch, more: Fetch | undefined) => async (): Promise<Catalogue> => {
  const [own, extra, { wordings }] = await Promise.all([texts(), more?.(), import('./wordings')])
  const catalogue = new Map(Object.entries({ ...own, ...extra }))
  for (const [words, key] of Object.entries(wordings)) catalogue.set(words, catalogue.get(key) ?? words)
  return catalogue
}

/**
 * Functions that load the texts of all languages but English, by language code. "zh_CN" is used for Chinese in any
 * country.
 */
const others = new Map(
  Object.entries(
    import.meta.glob<Record<string, string>>(['./*.json', '!./en.json'], { import: 'default' }),
  ).map(([file, fetch]) => {
    const name = file.slice('./'.length)
    return [name.replace('.json', '').split('_')[0]!, both(fetch, extras[`./extra/${name}`])]
  }),
)

const current = shallowRef({ language: '', country: '', texts: english })

/** The player's language. Views and watchers that use it are updated when it changes. */
export const locale = {
  get language() {
    return current.value.language
  },
  get country() {
    return current.value.country
  },
  /**
   * The language of the shown texts, in the form that `Intl` expects. It is "en" if there are no texts in the
   * player's language.
   */
  get written() {
    return current.value.texts === english ? 'en' : current.value.language.split('_')[0]!
  },
}

const newest = latest()

/** Loads the texts of a language, then shows them on all open pages at once. */
export async function setLocale(language: string, country: string): Promise<void> {
  const code = currentForm(language)
  await newest(load(code), (texts) => {
    current.value = { language: code, country, texts: texts ?? english }
    if (!texts) onceConnected(() => current.value.language === code && void setLocale(code, country))
  })
}

/**
 * Returns the texts of a language, or the English texts if the app doesn't have that language. Returns `null` if the
 * texts can't be loaded now.
 */
async function load(language: string): Promise<Catalogue | null> {
  try {
    return (await others.get(language.split('_')[0]!)?.()) ?? english
  } catch (error) {
    reportError(error)
    return null
  }
}

/** The text of a key in the player's language, or else in English. A text that is no key is returned unchanged. */
export function tr<T extends string>(text: Checked<T>): string {
  return lookUp(text)
}

function lookUp(text: string) {
  return current.value.texts.get(text) ?? english.get(text) ?? text
}

/** Replaces the first "%s" with the first value, the second with the second, and so on. */
export function trArgs<T extends string>(text: Checked<T>, args: readonly string[]): string {
  return fill(lookUp(text), /%s/g, args)
}

/**
 * Returns the translated text with its placeholders replaced by name: `{ amount: '$5' }` replaces "{amount}" with
 * "$5".
 */
export function trNamed<T extends string>(text: Checked<T>, values: Record<string, string | number>): string {
  return lookUp(text).replace(/\{([^{}]+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : placeholder,
  )
}

export class StringTranslationArgs {
  /** Returns the translated text with `value` in place of the first placeholder, such as "{date}". */
  static trCurlyArg<T extends string>(text: Checked<T>, value: string): string {
    return fill(lookUp(text), /\{\w+\}/g, [value])
  }

  /**
   * Returns the translated text with `values` in place of the placeholders, such as "{date}", in the order of the
   * text.
   */
  static trCurlyArgs<T extends string>(text: Checked<T>, values: readonly string[]): string {
    return fill(lookUp(text), /\{\w+\}/g, values)
  }
}

function fill(text: string, placeholders: RegExp, values: readonly string[]) {
  let next = 0
  return text.replace(placeholders, (placeholder) => values[next++] ?? placeholder)
}

/**
 * Outdated language codes that some devices still report, and the current ones. `Intl` isn't used for this, because
 * it would change other codes as well.
 */
const outdatedCodes = new Map([
  ['in', 'id'],
  ['iw', 'he'],
  ['ji', 'yi'],
  ['jw', 'jv'],
  ['mo', 'ro'],
])

export const currentForm = (language: string) => outdatedCodes.get(language) ?? language

const rightToLeft = new Set(['ar', 'fa', 'he', 'ps', 'ur'])

export const isRightToLeft = (language = locale.language) => rightToLeft.has(currentForm(language))
