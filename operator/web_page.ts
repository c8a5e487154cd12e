import { readFileSync } from 'node:fs'
import { type Call, Page } from './core'
import { LANGUAGES } from './games/tabs'

const read = (file: string) => readFileSync(new URL(file, import.meta.url), 'utf8')
const style = read('web_page.css')
/** The app's own style sheet begins with its colours. */
const colours = `${read('../src/application/style.css').split('}', 1)[0]}}`

/** The app names its language in the address; a browser that comes by itself does so in a header. */
export function languageOf({ query, headers }: Pick<Call, 'query' | 'headers'>) {
  const wanted = query.get('lang') ?? headers['accept-language'] ?? ''
  return LANGUAGES.find((language) => wanted.startsWith(language)) ?? 'en'
}

export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A page of the operator's, which looks like the app unless `own` says otherwise. */
export const page = (title: string, own: string, body: string, { language = 'en', lasts = 3600 } = {}) =>
  new Page(
    'text/html; charset=utf-8',
    `<!doctype html><html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><link rel="icon" href="/favicon.svg"><title>${title}</title>
<style>${colours}${style}${own}</style>${body}</html>`,
    lasts,
  )
