import type { Player } from '../players'
import { escaped, page } from '../web_page'

const STYLE = `body{padding:clamp(12px,7vh,56px) 20px 20px;display:flex;flex-direction:column;gap:clamp(8px,1.8vh,14px);text-align:center;
background:radial-gradient(circle at 50% 22%,#31524a,var(--background2) 62%)}
img{width:clamp(60px,30vh - 52px,190px);aspect-ratio:1;margin:0 auto;object-fit:cover;object-position:right;border-radius:28px}h1{font-size:clamp(20px,3vh,25px);line-height:1.25}
p{color:var(--text-secondary)}b{color:#f4ca59}button,a{height:46px;border-radius:6px;background:var(--gradient-main);color:#fff;font-size:16px;flex:none}
a{line-height:46px;text-decoration:none}button.plain{background:var(--background3)}button.close{position:absolute;top:8px;right:8px;width:44px;background:none;font-size:24px;font-weight:400}
ol{display:flex;gap:8px;justify-content:center;padding:0;list-style:none}li{width:34px;height:34px;border-radius:50%;background:var(--background3);
display:grid;place-content:center;color:var(--text-grey)}li.here{background:var(--accent);color:#fff}#thanks:empty{display:none}#thanks{padding:10px;border-radius:6px;background:#45c69833;color:#fff}`

export const nameOf = ({ username }: Player) => `<b>${escaped(username)}</b>`

/** A web page about a shared prize or an invitation. */
export const sitePage = (title: string, body: string) => page(title, STYLE, body, { lasts: 0 })

/**
 * A link from a browser into the app, which then opens the web page at `path`. `code` is the invitation for players
 * who have to register first.
 */
export function appLink(path: string, code: string) {
  const link = `activityinapp://com.nimbra.game.activity?value=%22${path}%22`
  return `<a href="/?link=${escaped(encodeURIComponent(link))}&amp;c=${escaped(encodeURIComponent(code))}">Help in the app</a>`
}

/**
 * A script for web pages inside the app. Sends requests with the player's token, which the app adds to the page's
 * address.
 */
export const CALL = `async function call(path, body) {
  const Token = new URLSearchParams(location.search).get('token') ?? ''
  const headers = { Token, 'Content-Type': 'application/json' }
  return (await fetch(path, { method: 'POST', headers, body: JSON.stringify(body) })).json()
}
function say(text) { document.querySelector('#thanks').textContent = text }`
