/*
 * Builds the web pages that the app opens: event pages about a jackpot activity, a site to choose
 * a Google or Telegram account, and a Telegram login shown inside the app. Each goes through
 * `page`, which adds the document head and the shared button style. The pages report back in
 * different ways: event pages post JSON to `FlutterChannel`, the Telegram page posts the value of
 * the pressed button to `WebChannel`, and the login site sends a message to its opener or follows
 * a link.
 */
import { accountOf, findPlayer } from '../account/accounts'
import { type Call, Page, serve } from '../core'
import { activities } from '../jackpot/activities'

/** A page of the site: its style, and what lies in it. */
export const page = (title: string, style: string, body: string) =>
  new Page(
    'text/html; charset=utf-8',
    `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>*{box-sizing:border-box;margin:0}button{border:0;font:600 16px system-ui;cursor:pointer}${style}</style>${body}</html>`,
  )

// The site's event pages, which the app shows and talks to

const EVENT_STYLE = `body{min-height:100vh;padding:56px 20px 24px;display:flex;flex-direction:column;gap:14px;text-align:center;
font:15px/1.5 system-ui,sans-serif;color:#fff;background:radial-gradient(circle at 50% 22%,#31524a,#1d262f 62%)}
img{width:190px;height:190px;margin:0 auto;object-fit:cover;object-position:right;border-radius:28px}h1{font-size:25px;line-height:1.25}
p{color:#ffffff99}b{color:#f4ca59;font-weight:600}button{height:46px;border-radius:6px;background:linear-gradient(#02e291,#45c698);color:#fff}
button.plain{background:#2a3641}button.close{position:absolute;top:8px;right:8px;width:44px;background:none;font-size:24px;font-weight:400}
ol{display:flex;gap:8px;justify-content:center;padding:0;list-style:none}li{width:34px;height:34px;border-radius:50%;background:#2a3641;
display:grid;place-content:center;color:#8b98a4}li.here{background:#45c698;color:#fff}#thanks:not(:empty){padding:10px;border-radius:6px;background:#45c69833;color:#fff}`

/**
 * Makes the handler for one kind of event page. The kind decides three things: 'game-share' has no
 * close button, 'invited' has its own heading, and the "My shares" button sends the kind as its
 * type, as in {"event":"claim","type":"invited"}. Other buttons have no type, and JSON.stringify
 * leaves the undefined field out.
 */
function eventPage(kind: 'attached' | 'invited' | 'game-share') {
  return ({ player, query }: Call) => {
    // An unknown or unreadable `a` falls back to the first activity, so the list must not be
    // empty.
    const activity = activities.find(({ id }) => id === Number(query.get('a'))) ?? activities[0]!
    // A fixed sample, the same for each visitor: friends 1 and 2 are ticked, and 3 to 5 show their
    // numbers.
    const friends = [1, 2, 3, 4, 5].map((n) => `<li class="${n < 3 ? 'here' : ''}">${n < 3 ? '✓' : n}</li>`)
    // The title is also the text that `poster` draws in gold, through document.title. The picture
    // must come from the same host as the page: a canvas that has drawn a foreign image refuses
    // `toDataURL`, and the share message would not be sent. After sharing, the app calls
    // `receiveDataFromFlutter` to show the thanks.
    return page(
      activity.name,
      EVENT_STYLE,
      `<body>${kind === 'game-share' ? '' : '<button class="close" data-event="close" aria-label="Close">×</button>'}
<img src="/operator/jackpot/${activity.art}.svg" alt="">
<h1>${kind === 'invited' ? 'You help a friend to a prize' : 'Your prize grows with your friends'}</h1>
<p>${player ? `<b>${player.username}</b>, share` : 'Share'} your win in the ${activity.name}: when five friends have opened it, each of you gets a part of the pool.</p>
<ol>${friends.join('')}</ol><p id="thanks" role="status"></p>
${player ? '<button data-event="share">Share</button>' : '<button data-event="login">Log in to share</button>'}
<button class="plain" data-event="claim" data-type="${kind}">My shares</button>
<script>
function poster() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 800 })
  const pen = canvas.getContext('2d')
  const ground = pen.createLinearGradient(0, 0, 0, 800)
  ground.addColorStop(0, '#31524a')
  ground.addColorStop(1, '#1d262f')
  pen.fillStyle = ground
  pen.fillRect(0, 0, 600, 800)
  pen.drawImage(document.querySelector('img'), 0, 150, 600, 240)
  pen.textAlign = 'center'
  pen.fillStyle = '#f4ca59'
  pen.font = '600 46px system-ui'
  pen.fillText(document.title, 300, 520)
  pen.fillStyle = '#fff'
  pen.font = '30px system-ui'
  pen.fillText('Join me, and we both win', 300, 580)
  return canvas.toDataURL('image/png')
}
for (const button of document.querySelectorAll('button'))
  button.onclick = () => {
    const { event, type } = button.dataset
    FlutterChannel.postMessage(JSON.stringify({ event, type, ...(event === 'share' && { poster: poster() }) }))
  }
window.receiveDataFromFlutter = () => (document.querySelector('#thanks').textContent = 'Thank you for sharing!')
</script>`,
    )
  }
}

// The login site, where players log in at other services

const LOGIN_STYLE = `body{min-height:100vh;display:grid;place-content:center;background:#eef1f5;font:15px/1.5 system-ui,sans-serif;color:#1b2430}
main{width:min(340px,90vw);padding:26px 20px 20px;border-radius:18px;background:#fff;box-shadow:0 12px 40px #1b243018}
h1{font-size:20px}p{margin-bottom:16px;color:#64707f}button{display:flex;gap:12px;align-items:center;width:100%;padding:10px;border-radius:12px;
background:none;text-align:start;color:inherit}button:hover{background:#eef1f5}i{display:grid;place-content:center;width:40px;height:40px;
border-radius:50%;background:#45c698;color:#fff;font-style:normal}small{display:block;color:#98a2ae;font-weight:400}`

// Mara has a player already; Jun is new here.
const PEOPLE = [
  { id: 70_110_023, first_name: 'Mara', last_name: 'Santos', email: 'mara@mail.test' },
  { id: 70_482_991, first_name: 'Jun', last_name: 'Reyes', email: 'jun@mail.test' },
]
// Runs once when the module loads, so the player 'demo' must exist by then. The code is the
// service, a dash and the id without separators: google-70110023. Changing Mara's id in PEOPLE
// changes it here too.
accountOf(findPlayer('demo')!).tripartiteCode = `google-${PEOPLE[0]!.id}`

/**
 * Shows the people to choose from and hands the choice back as { type, loginInfo }. The script
 * finds the person by the button's index, so the page may hold no other buttons, and they must
 * keep the order of PEOPLE.
 */
function loginSite({ query }: Call) {
  // Anything other than 'telegram' counts as Google, so just two values can reach the script
  // below.
  const type = query.get('type') === 'telegram' ? 'telegram' : 'google'
  // The name is put inside a quoted string of the script, where a quote would end the string. Only
  // letters, digits, underscores and dots stay: a.b-c' becomes a.bc.
  const packageName = (query.get('packageName') ?? '').replace(/[^\w.]/g, '')
  // On the way back through the referring page the answer is encoded twice: once as `p` inside the
  // app link, and again when that whole link becomes `link`. The receiver has to decode in the
  // reverse order, first `link`, then `p`.
  return page(
    'Log in',
    LOGIN_STYLE,
    `<main><h1>Choose an account</h1><p>to go on to Kelvo with ${type === 'google' ? 'Google' : 'Telegram'}</p>
${PEOPLE.map(({ first_name, last_name, email }) => `<button><i>${first_name[0]}</i><span>${first_name} ${last_name}<small>${email}</small></span></button>`).join('')}</main>
<script>
const people = ${JSON.stringify(PEOPLE)}
document.querySelectorAll('button').forEach((button, i) => {
  button.onclick = () => {
    const answer = { type: '${type}', loginInfo: people[i] }
    const link = 'socialtriloginapp://${packageName}.social?p=' + encodeURIComponent(JSON.stringify(answer))
    // A page that waits gets the answer itself. A browser has no app to open by a link, but the page that led here.
    if (opener) {
      opener.postMessage(answer, document.referrer)
      close()
    } else location = document.referrer ? document.referrer + '?link=' + encodeURIComponent(link) : link
  }
})
</script>`,
  )
}

/** The Telegram login that the app can show inside itself. */
const telegramLogin = () =>
  page(
    'Telegram',
    LOGIN_STYLE,
    `<main><h1>Log in with Telegram</h1><p>Kelvo learns your name and nothing else.</p>
<button value='${JSON.stringify({ type: 'telegram', loginInfo: PEOPLE[1] })}'><i>J</i><span>Accept as Jun Reyes</span></button>
<button value=""><i style="background:#98a2ae">×</i><span>Cancel</span></button></main>
<script>for (const button of document.querySelectorAll('button')) button.onclick = () => WebChannel.postMessage(button.value)</script>`,
  )

// `eventPage` is called here, once for each kind, and returns the handler; the other two are
// handlers themselves. The pages are built anew for each request, so an event page shows the name
// of the player who is logged in at that moment.
serve({
  'GET /operator/site/jackpot-attached': eventPage('attached'),
  'GET /operator/site/jackpot-invited': eventPage('invited'),
  'GET /operator/site/jackpot-game-share': eventPage('game-share'),
  'GET /operator/site/login_telegram.html': telegramLogin,
  'GET /operator/site/login': loginSite,
})
