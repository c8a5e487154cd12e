import { shallowRef } from 'vue'
import { reportError } from '@/kernel/logger'
import { latest } from '@/kernel/requests'
import { onceConnected } from '@/platform/connectivity'
import en from './en.json'
import extra from './extra/en.json'

type Catalogue = ReadonlyMap<string, string>
type AreaOf<Key> = Key extends `${infer Word}_${string}` ? Word : never

export type TextKey = keyof typeof en | keyof typeof extra

/** Any text is welcome, save a literal that looks like a key and is none: that one is misspelt. */
export type Checked<T extends string> = T extends TextKey
  ? T
  : {} extends Record<T, 1> // keys put together at run time
    ? T
    : T extends `${AreaOf<TextKey>}_${string}`
      ? 'No catalogue holds this key'
      : T

type Fetch = () => Promise<Record<string, string>>
const english: Catalogue = new Map(Object.entries({ ...en, ...extra }))

/** What the pages need beyond the catalogues, in files of the same names. */
const extras = import.meta.glob<Record<string, string>>(['./extra/*.json', '!./extra/en.json'], {
  import: 'default',
})
const both = (texts: Fetch, more: Fetch | undefined) => async (): Promise<Catalogue> => {
  const [own, extra, { wordings }] = await Promise.all([texts(), more?.(), import('./wordings')])
  const catalogue = new Map(Object.entries({ ...own, ...extra }))
  for (const [words, key] of Object.entries(wordings)) catalogue.set(words, catalogue.get(key) ?? words)
  return catalogue
}

/** The other catalogues by language code; "zh_CN" serves every country that writes "zh". */
const others = new Map(
  Object.entries(
    import.meta.glob<Record<string, string>>(['./*.json', '!./en.json'], { import: 'default' }),
  ).map(([file, fetch]) => {
    const name = file.slice('./'.length)
    return [name.replace('.json', '').split('_')[0]!, both(fetch, extras[`./extra/${name}`])]
  }),
)

const current = shallowRef({ language: '', country: '', texts: english })

/** The language that the player reads. Views and watchers that read it follow a change. */
export const locale = {
  get language() {
    return current.value.language
  },
  get country() {
    return current.value.country
  },
  /** What the texts are written in, as `Intl` names it: English also where the language has none. */
  get written() {
    return current.value.texts === english ? 'en' : current.value.language.split('_')[0]!
  },
}

const newest = latest()

/** Fetches the language's catalogue, then switches every open page at once. */
export async function setLocale(language: string, country: string): Promise<void> {
  const code = currentForm(language)
  await newest(load(code), (texts) => {
    current.value = { language: code, country, texts: texts ?? english }
    if (!texts) onceConnected(() => current.value.language === code && void setLocale(code, country))
  })
}

/** Nothing while the texts can't be had. */
async function load(language: string): Promise<Catalogue | null> {
  try {
    return (await others.get(language.split('_')[0]!)?.()) ?? english
  } catch (error) {
    reportError(error)
    return null
  }
}

/** The text of a key in the player's language, else in English, else the key as it stands. */
export function tr<T extends string>(text: Checked<T>): string {
  return lookUp(text)
}

function lookUp(text: string) {
  return current.value.texts.get(text) ?? english.get(text) ?? text
}

/** Fills one "%s" after the other. */
export function trArgs<T extends string>(text: Checked<T>, args: readonly string[]): string {
  return fill(lookUp(text), /%s/g, args)
}

/** Fills placeholders by name, wherever they stand: `trNamed('bonus_claimed', { amount: '$5' })`. */
export function trNamed<T extends string>(text: Checked<T>, values: Record<string, string | number>): string {
  return lookUp(text).replace(/\{([^{}]+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : placeholder,
  )
}

export class StringTranslationArgs {
  /** Fills the first placeholder, whatever its name. */
  static trCurlyArg<T extends string>(text: Checked<T>, value: string): string {
    return fill(lookUp(text), /\{\w+\}/g, [value])
  }

  /** Fills one placeholder after the other. */
  static trCurlyArgs<T extends string>(text: Checked<T>, values: readonly string[]): string {
    return fill(lookUp(text), /\{\w+\}/g, values)
  }
}

function fill(text: string, placeholders: RegExp, values: readonly string[]) {
  let next = 0
  return text.replace(placeholders, (placeholder) => values[next++] ?? placeholder)
}

/** Devices still report some languages by codes that were withdrawn. `Intl` would change further codes. */
const withdrawn = new Map([
  ['in', 'id'],
  ['iw', 'he'],
  ['ji', 'yi'],
  ['jw', 'jv'],
  ['mo', 'ro'],
])

export const currentForm = (language: string) => withdrawn.get(language) ?? language

const rightToLeft = new Set(['ar', 'fa', 'he', 'ps', 'ur'])

export const isRightToLeft = (language = locale.language) => rightToLeft.has(currentForm(language))
