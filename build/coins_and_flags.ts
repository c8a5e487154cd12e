/*
 * Turns icon packages into finished SVG files for coins and flags, and delivers them in two ways:
 * the development server answers requests under `/assets/`, and a build emits each drawing as an
 * asset. Both ways read one map from a name such as `coin/btc` to its SVG text. `drawings` fills
 * that map at the first need, so the large collections are parsed at most once per plugin. Within
 * the map, a later entry replaces an earlier one of the same name.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Plugin } from 'vite'
import { currencySymbols, walletCurrencySymbols } from '../src/common/amounts/currency_symbols.ts'

const { resolve } = createRequire(import.meta.url)
const iconsOf = (collection: string) => {
  const text = readFileSync(resolve(`@iconify-json/${collection}/icons.json`), 'utf8')
  return (JSON.parse(text) as { icons: Record<string, { body: string; hidden?: boolean }> }).icons
}
/**
 * Removes the outer `svg` tag with all that stands before it, so that the strokes can sit inside a
 * coin and take its colour and line width.
 */
const strokes = (icon: string) =>
  readFileSync(resolve(`lucide-static/icons/${icon}.svg`), 'utf8')
    .replace(/^[^]*?<svg[^>]*>|<\/svg>/g, '')
    .replace(/\s+/g, ' ')
const svg = (size: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${body}</svg>`

const CRYPTO = 'btc eth ltc usdt doge bch xrp eos trx bnb usdc ape dai link sand uni matic'.split(' ')

/** Currency signs that are drawn as icons. All others are letters in a font of the phone. */
const DRAWN: Record<string, string> = {
  $: 'dollar-sign',
  '€': 'euro',
  '£': 'pound-sterling',
  '¥': 'japanese-yen',
  '₹': 'indian-rupee',
  '₱': 'philippine-peso',
  '₽': 'russian-ruble',
  '₺': 'turkish-lira',
  '₾': 'georgian-lari',
  Fr: 'swiss-franc',
  'ر.س': 'saudi-riyal',
}
const COLOURS = ['#2f8f6b', '#8a7a3c', '#b8862b', '#b5525f', '#7a63c9', '#2b8c9e', '#3b78c4', '#5b7fa3']

/** The font size by the number of letters. The riel's sign is small, so it gets a larger font. */
const typeSize = (mark: string) => (mark === '៛' ? 22 : ([17, 17, 13, 10, 8][mark.length] ?? 7))

function coin(colour: string, mark: string) {
  const drawing = DRAWN[mark] ?? mark
  const inside = /^[a-z-]{5,}$/.test(drawing)
    ? `<g transform="translate(7 7) scale(.75)" fill="none" stroke="#fff" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round">${strokes(drawing)}</g>`
    : `<text x="16" y="16" dy=".36em" text-anchor="middle" fill="#fff" font-family="Roboto,Arial,sans-serif" font-weight="700" font-size="${typeSize(mark)}">${mark}</text>`
  return svg(
    32,
    `<circle cx="16" cy="16" r="16" fill="${colour}"/><circle cx="16" cy="16" r="13.5" fill="none" stroke="#fff" stroke-opacity=".28"/>${inside}`,
  )
}

function drawings() {
  const files = new Map<string, string>()

  // A code that occurs twice keeps its first position but takes its last sign, so the three pairs
  // at the end win over both lists.
  const fiat = new Map([
    ...currencySymbols,
    ...walletCurrencySymbols,
    ['IDR', 'Rp'],
    ['SGD', '$'],
    ['RMB', '¥'],
  ])
  // The position selects the colour: with eight colours, index 8 gets the first again. Inserting a
  // currency shifts the colours of those after it. A sign such as "HK$" is cut to "$" before
  // drawing.
  for (const [i, [code, sign]] of [...fiat].entries())
    files.set(
      `coin/${code.toLowerCase()}`,
      coin(COLOURS[i % COLOURS.length]!, sign.replace(/^[A-Z]{2,}\$$/, '$')),
    )
  const crypto = iconsOf('cryptocurrency-color')
  // A code that the collection lacks stops the drawing with an error here.
  for (const code of CRYPTO) files.set(`coin/${code}`, svg(32, crypto[code]!.body))
  files.set('coin/busd', coin('#d9a520', '$'))
  // `hexagon` is no key of `DRAWN`, so `coin` takes it as the name of an icon.
  files.set('coin/cro', coin('#1b3a6b', 'hexagon'))
  files.set('coin/shib', coin('#e8642c', 'paw-print'))

  const flags = iconsOf('circle-flags')
  const flag = (name: string, country: string) =>
    files.set(`flags/Link-${name}-iconify-icon`, svg(512, flags[country]!.body))
  for (const [name, { hidden }] of Object.entries(flags)) if (name.length === 2 && !hidden) flag(name, name)
  // The app's table of languages has other names for these flags.
  flag('hi', 'in')
  flag('vi', 'th')
  flag('cn-hk', 'hk')

  return files
}

/** The coins of all currencies and the flags of all countries, drawn from icon collections. */
export function coinsAndFlags(): Plugin {
  let files: Map<string, string> | undefined
  return {
    name: 'coins-and-flags',
    configureServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const name = /^\/assets\/((?:coin|flags)\/[\w-]+)\.svg/.exec(request.url ?? '')?.[1]
        // The check of `name` comes first, so other requests don't cause the drawing. Unknown
        // names go on to the next handler.
        const drawing = name && (files ??= drawings()).get(name)
        if (!drawing) return next()
        response.setHeader('Content-Type', 'image/svg+xml')
        response.end(drawing)
      })
    },
    generateBundle() {
      for (const [name, source] of (files ??= drawings()))
        this.emitFile({ type: 'asset', fileName: `assets/${name}.svg`, source })
    },
  }
}
