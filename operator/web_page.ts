import { readFileSync } from 'node:fs'
import { type Call, Page } from './core'
import { LANGUAGES } from './games/tabs'

const read = (file: string) => readFileSync(new URL(file, import.meta.url), 'utf8')
const style = read('web_page.css')
/** The app's colours: the first rule of its style sheet. */
const colours = `${read('../src/application/style.css').split('}', 1)[0]}}`

/** The language of a web page. The app sends it as `lang` in the address, a browser in a header. */
export function languageOf({ query, headers }: Pick<Call, 'query' | 'headers'>) {
  const wanted = query.get('lang') ?? headers['accept-language'] ?? ''
  return LANGUAGES.find((language) => wanted.startsWith(language)) ?? 'en'
}

export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A web page of the operator in the app's colours. `own` is further CSS for this page. */
export const page = (title: string, own: string, body: string, { language = 'en', lasts = 3600 } = {}) =>
  new Page(
    'text/html; charset=utf-8',
    `<!doctype html><html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><link rel="icon" href="/favicon.svg"><title>${title}</title>
<style>${colours}${style}${own}</style>${body}</html>`,
    lasts,
  )
