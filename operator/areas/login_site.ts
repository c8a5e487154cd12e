/*
 * Stands in for the login pages of Google and Telegram with two made-up people, so a social login
 * can run without either service. `loginSite` lists them and lets the browser return the chosen
 * one: as a message to the window that opened it, or else in a link, through the page that led
 * here or straight to the app. `telegramLogin` is meant for a page inside the app and answers over
 * `WebChannel`, which its host has to provide.
 */
import { accountOf, findPlayer } from '../account/accounts'
import { type Call, serve } from '../core'
import { page } from '../web_page'

// The page where players log in with Google or Telegram

const LOGIN_STYLE = `body{min-height:100vh;display:grid;place-content:center;background:#eef1f5;font:15px/1.5 system-ui,sans-serif;color:#1b2430}
main{width:min(340px,90vw);padding:26px 20px 20px;border-radius:18px;background:#fff;box-shadow:0 12px 40px #1b243018}
h1{font-size:20px}p{margin-bottom:16px;color:#64707f}button{display:flex;gap:12px;align-items:center;width:100%;padding:10px;border-radius:12px;
text-align:start;font:600 16px system-ui}button:hover{background:#eef1f5}i{display:grid;place-content:center;width:40px;height:40px;
border-radius:50%;background:#45c698;color:#fff;font-style:normal}small{display:block;color:#98a2ae;font-weight:400}`

// Mara's account belongs to the demo player. Jun has yet to register.
const PEOPLE = [
  { id: 70_110_023, first_name: 'Mara', last_name: 'Santos', email: 'mara@mail.test' },
  { id: 70_482_991, first_name: 'Jun', last_name: 'Reyes', email: 'jun@mail.test' },
]
// Runs once on loading and ties Mara to the demo player as `google-70110023`. The demo player must
// exist by then.
accountOf(findPlayer('demo')!).tripartiteCode = `google-${PEOPLE[0]!.id}`

/**
 * The buttons and the script's `people` come from the same array in the same order, so the index
 * of a button finds its person.
 */
function loginSite({ query }: Call) {
  // Anything but `telegram` counts as Google, so the script gets one of two fixed words.
  const type = query.get('type') === 'telegram' ? 'telegram' : 'google'
  // Keeps letters, digits, underscores and dots, because the name lands inside a quoted string in
  // the script, which a quote would end: `com.my-app` becomes `com.myapp`.
  const packageName = (query.get('packageName') ?? '').replace(/[^\w.]/g, '')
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
    // Answers the app's page if that has opened this window. Otherwise follows a link that holds the answer, to the
    // page that led here or into the Android app.
    if (opener) {
      opener.postMessage(answer, document.referrer)
      close()
    } else location = document.referrer ? document.referrer + '?link=' + encodeURIComponent(link) : link
  }
})
</script>`,
  )
}

/** The Telegram login that the app shows in a page of its own. */
const telegramLogin = () =>
  page(
    'Telegram',
    LOGIN_STYLE,
    `<main><h1>Log in with Telegram</h1><p>Kelvo learns your name and nothing else.</p>
<button value='${JSON.stringify({ type: 'telegram', loginInfo: PEOPLE[1] })}'><i>J</i><span>Accept as Jun Reyes</span></button>
<button value=""><i style="background:#98a2ae">×</i><span>Cancel</span></button></main>
<script>for (const button of document.querySelectorAll('button')) button.onclick = () => WebChannel.postMessage(button.value)</script>`,
  )

// On the Telegram page, accepting posts the JSON text of the answer, and cancelling posts an empty
// string.
serve({
  'GET /operator/site/login_telegram.html': telegramLogin,
  'GET /operator/site/login': loginSite,
})
