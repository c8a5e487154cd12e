/*
 * Draws the pictures of payment methods as SVG and serves the pages on which a deposit is
 * explained, paid or cancelled. The drawings start from the tile of a method, which gives its
 * name, colour and icon, and fill in strokes read from the icon package. The payment page looks a
 * deposit up by its order number on each request and keeps nothing here. Its form posts back to
 * the same address, where the deposit is settled before the page is rendered again.
 */
import { readFile } from 'node:fs/promises'
import coins from '@iconify-json/cryptocurrency-color/icons.json' with { type: 'json' }
import QRCode from 'qrcode'
import { Page, Refusal, serve } from '../core'
import { picture as inPixels } from '../games/pictures'
import { textsOf } from '../texts'
import { depositNumbered, settleDeposit } from '../wallet/deposits'
import { pictureOf, tile, methodName } from '../wallet/methods'
import { languageOf, page } from '../web_page'

/**
 * Codes listed here get a coin picture, and picture() checks them before it looks for a tile.
 */
const NETWORK_COINS: Record<string, keyof typeof coins.icons> = {
  TRX: 'trx',
  ETH: 'eth',
  BTC: 'btc',
  BSC: 'bnb',
}

/** The strokes of an icon, without the `<svg>` element around them. */
export async function linesOf(icon: string) {
  // The path is relative, so the server has to run from the directory that holds node_modules.
  const file = await readFile(`node_modules/lucide-static/icons/${icon}.svg`, 'utf8')
  // The lazy match also drops whatever precedes the opening tag, such as a licence comment, so the
  // strokes can be nested in another drawing.
  return file.replace(/^[^]*?<svg[^>]*>|<\/svg>/g, '')
}
const LINES = 'fill="none" stroke="#fff" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"'

/** The picture of a payment method on its tile: an icon with the name below. */
async function logo(code: string) {
  // The empty fallback leaves icon undefined for an unknown code, which then ends in the 404 below
  // instead of a TypeError.
  const [name, colour, icon] = tile(code) ?? []
  if (!icon) throw new Refusal(404, 'No such method')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 98 43"><rect x="36.5" y="1" width="25" height="25" rx="7" fill="${colour}"/>
<g transform="translate(41 5.5) scale(.667)" ${LINES}>${await linesOf(icon)}</g>
<text x="49" y="38.5" fill="#fff" font-family="system-ui,sans-serif" font-size="10.5" text-anchor="middle">${name}</text></svg>`
}

async function picture(code: string) {
  const coin = NETWORK_COINS[code]
  if (coin)
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${coins.icons[coin].body}</svg>`
  const method = tile(code)
  if (!method) throw new Refusal(404, 'No such picture')
  const [, colour, icon] = method
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".22"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>
<rect width="48" height="48" rx="12" fill="${colour}"/><rect width="48" height="48" rx="12" fill="url(#g)"/>
<g transform="translate(10.5 10.5) scale(1.125)" ${LINES}>${await linesOf(icon)}</g></svg>`
}

/** The three steps of a deposit as a picture: choose an amount, pay with this method, see the balance grow. */
async function tutorial(code: string) {
  // An unknown code does not fail here: it is drawn in green with the coins icon.
  const [, colour = '#45c698', icon = 'coins'] = tile(code) ?? []
  const steps = await Promise.all(['hand-coins', icon, 'badge-check'].map(linesOf))
  // Each circle is 72 wide and they start at x = 24, 136 and 248. The 24-unit icon grows to 36 and
  // moves by 18, which centres it. Only the middle circle takes the colour of the method.
  const drawn = steps.map(
    (lines, i) =>
      `<g transform="translate(${24 + i * 112} 34)"><circle cx="36" cy="36" r="36" fill="${i === 1 ? colour : '#45c698'}"/><g transform="translate(18 18) scale(1.5)" ${LINES}>${lines}</g></g>`,
  )
  // The first circle ends at 96 and the second starts at 136, so the arrow from 104 to 124 fits
  // between them. Its y of 70 is the centre of the circles, 34 + 36.
  const arrows = [104, 216].map((x) => `<path d="M${x} 70h20m-7-7 7 7-7 7" ${LINES} opacity=".6"/>`)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 344 140"><rect width="344" height="140" rx="10" fill="#2a3641"/>${drawn.join('')}${arrows.join('')}</svg>`
}

export const PAPER = `body{min-height:100vh;display:grid;place-content:center;background:#eef1f5;font:16px/1.5 system-ui,sans-serif;color:#1b2430}
main{width:min(360px,92vw);padding:28px 24px;border-radius:20px;background:#fff;text-align:center;box-shadow:0 12px 40px #1b243018}
main>img{width:56px;height:56px}h1{margin:10px 0 0;font-size:34px;letter-spacing:-.5px}p{margin:4px 0;color:#64707f}
small{display:block;margin:14px 0 22px;color:#98a2ae}figure{width:132px;margin:0 auto 18px}
button{width:100%;padding:13px;border-radius:12px;background:#1b2430;color:#fff;font:600 16px system-ui}button+button{margin-top:8px;background:none;color:#64707f}`

/**
 * The currency must be a three-letter code, otherwise Intl throws a RangeError. "1234.5" with
 * "USD" becomes "$1,234.50".
 */
export const shownAmount = (amount: string, currency: string) =>
  new Intl.NumberFormat('en', { style: 'currency', currency }).format(Number(amount))

/**
 * Status 2 has no text because such a deposit is still open and shows the buttons instead.
 */
const STATES = { 1: 'Paid. You can go back to Kelvo now.', 3: 'Not paid. Nothing was charged.' }

/** The payment service's page, where the player pays a deposit or cancels it. */
async function cashier(orderNumber: string, host = '') {
  const { deposit } = depositNumbered(orderNumber)
  const { amount, currency, method, status } = deposit
  const name = methodName(method)
  // The QR code holds the address of this same page, with the host that the request named. For
  // other methods the empty string leaves out the whole figure.
  const code =
    tile(method)?.[2] === 'qr-code'
      ? await QRCode.toString(`http://${host}/operator/cashier/${orderNumber}`, { type: 'svg', margin: 0 })
      : ''
  // Cancel sends an empty value, which the POST handler turns into false, while Pay now sends "1".
  const pay = `${code && `<figure>${code}</figure>`}<form method="post"><button name="paid" value="1">Pay now</button><button name="paid" value="">Cancel</button></form>`
  return page(
    name,
    PAPER,
    `<main><img src="${pictureOf(method)}" alt=""><h1>${shownAmount(amount, currency)}</h1><p>to Kelvo with ${name}</p>
<small>Order ${orderNumber}</small>${status === 2 ? pay : `<p role="status">${STATES[status]}</p>`}</main>`,
    { lasts: 0 },
  )
}

serve({
  'GET /operator/pay/:code.svg': async ({ params }) => inPixels(await picture(params.code!), 144),
  'GET /operator/logos/:code.svg': async ({ params }) => inPixels(await logo(params.code!), 294),
  'GET /operator/tutorials/:code.svg': async ({ params }) =>
    new Page('image/svg+xml', await tutorial(params.code!)),
  'GET /operator/site/tutorials/:code': (call) => {
    const { code = '' } = call.params
    // Unlike the drawing, which has fallbacks, the page refuses a code without a tile.
    if (!tile(code)) throw new Refusal(404, 'Not found')
    const language = languageOf(call)
    // Every text besides the title becomes a list item, in the order of its keys.
    const { title, ...steps } = textsOf('tutorials', language)
    // Only the first {way} in a text is replaced.
    const named = (text: string) => text.replace('{way}', methodName(code))
    return page(
      named(title),
      'body{padding:16px 12px}img{width:100%}h1{margin-bottom:14px;font-size:18px}li{margin-top:14px}',
      `<h1>${named(title)}</h1><img src="/operator/tutorials/${code}.svg" alt="">
<ol>${Object.values(steps)
        .map((step) => `<li>${named(step)}</li>`)
        .join('')}</ol>`,
      { language },
    )
  },

  'GET /operator/cashier/:order': ({ params, headers }) => cashier(params.order!, headers.host),
  'POST /operator/cashier/:order': ({ params, body, headers }) => {
    const { player, deposit } = depositNumbered(params.order!)
    // This has to come before cashier(), which looks the deposit up again and shows the buttons or
    // the outcome by its status.
    settleDeposit(player, deposit, !!body.paid)
    return cashier(params.order!, headers.host)
  },
})
