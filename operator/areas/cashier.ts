import { readFile } from 'node:fs/promises'
import coins from '@iconify-json/cryptocurrency-color/icons.json' with { type: 'json' }
import { Page, Refusal, serve } from '../core'
import { tile, wayName } from '../wallet/channels'
import { depositNumbered, settleDeposit } from '../wallet/deposits'

const NETWORK_COINS: Record<string, string> = { TRX: 'trx', ETH: 'eth', BTC: 'btc' }

async function picture(code: string) {
  const coin = NETWORK_COINS[code]
  if (coin)
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${coins.icons[coin as 'btc'].body}</svg>`
  const way = tile(code)
  if (!way) throw new Refusal(404, 'No such picture')
  const [, colour, icon] = way
  const file = await readFile(`node_modules/lucide-static/icons/${icon}.svg`, 'utf8')
  const lines = file.replace(/^[^]*?<svg[^>]*>|<\/svg>/g, '')
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".22"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>
<rect width="48" height="48" rx="12" fill="${colour}"/><rect width="48" height="48" rx="12" fill="url(#g)"/>
<g transform="translate(10.5 10.5) scale(1.125)" fill="none" stroke="#fff" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${lines}</g></svg>`
}

const STATES = { 1: 'Paid. <a href="/">Back to Kelvo</a>', 3: 'Cancelled. Nothing was charged.' }

/** The payment service's page, where a deposit is paid or cancelled. */
function cashier(orderNumber: string) {
  const { deposit } = depositNumbered(orderNumber)
  const { amount, currency, way, status } = deposit
  const shown = new Intl.NumberFormat('en', { style: 'currency', currency }).format(Number(amount))
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${wayName(way)}</title><style>
body{margin:0;min-height:100vh;display:grid;place-content:center;background:#eef1f5;font:16px/1.5 system-ui,sans-serif;color:#1b2430}
main{box-sizing:border-box;width:min(360px,90vw);padding:28px 24px;border-radius:20px;background:#fff;text-align:center;box-shadow:0 12px 40px #1b243018}
img{width:56px;height:56px}h1{margin:10px 0 0;font-size:34px;letter-spacing:-.5px}p{margin:4px 0;color:#64707f}
small{display:block;margin:14px 0 22px;color:#98a2ae}
button{width:100%;padding:13px;border:0;border-radius:12px;font:600 16px system-ui;background:#1b2430;color:#fff}
button+button{margin-top:8px;background:none;color:#64707f}</style>
<main><img src="/operator/pay/${way}.svg" alt=""><h1>${shown}</h1><p>to Kelvo with ${wayName(way)}</p>
<small>Order ${orderNumber}</small>${
    status === 2
      ? `<form method="post"><button name="paid" value="1">Pay now</button><button name="paid" value="">Cancel</button></form>`
      : `<p>${STATES[status]}</p>`
  }</main></html>`
}

serve({
  'GET /operator/pay/:code.svg': async ({ params }) => new Page('image/svg+xml', await picture(params.code!)),
  'GET /operator/cashier/:order': ({ params }) =>
    new Page('text/html; charset=utf-8', cashier(params.order!)),
  'POST /operator/cashier/:order': ({ params, body }) => {
    const { player, deposit } = depositNumbered(params.order!)
    settleDeposit(player, deposit, !!body.paid)
    return new Page('text/html; charset=utf-8', cashier(params.order!))
  },
})
