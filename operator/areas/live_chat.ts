import { serve } from '../core'
import { page } from './web_pages'

/** What players ask most, and what the app itself can tell them. */
const ANSWERS = {
  'My deposit has not arrived':
    'Most deposits arrive within a minute, bank transfers within two hours. Wallet → Records shows where yours stands.',
  'How long does a withdrawal take?':
    'E-wallets take up to 30 minutes, banks one working day. A first withdrawal waits until your identity is confirmed.',
  'I cannot log in':
    'Tap “Forgot password?” on the login page. We send a code to your e-mail address or phone, and you choose a new password.',
  'Talk to a person': 'Nobody sits here: this is the sample chat of the stand-in operator.',
}

const STYLE = `body{height:100vh;display:flex;flex-direction:column;background:#181f25;color:#fff;font:15px/1.45 system-ui,sans-serif}
main{flex:1;display:flex;flex-direction:column;align-items:flex-start;gap:10px;padding:20px 16px;overflow-y:auto}
main *{max-width:84%;padding:10px 14px;border-radius:4px 16px 16px;background:#2a3641}
main .mine{align-self:flex-end;border-radius:16px 4px 16px 16px;background:#379e7a}
nav{display:flex;flex-wrap:wrap;gap:8px;padding:12px 16px}nav button{padding:9px 14px;border:1px solid #45c698;border-radius:20px;
background:none;color:#6ad1ad;font:inherit}form{display:flex;gap:8px;padding:10px 16px 16px;background:#1d262f}
input{flex:1;min-width:0;height:44px;padding:0 16px;border:0;border-radius:22px;background:#2a3641;color:inherit;font:inherit;outline:0}
form button{width:44px;border-radius:50%;background:#45c698;color:#fff}`

serve({
  'GET /operator/live_chat': () =>
    page(
      'Live support',
      STYLE,
      `<main role="log"><p>Hello! I am the sample assistant of the stand-in operator. What can I do for you?</p></main>
<nav>${Object.keys(ANSWERS)
        .map((question) => `<button>${question}</button>`)
        .join('')}</nav>
<form><input placeholder="Write a message" aria-label="Write a message" autocomplete="off"><button aria-label="Send">➤</button></form>
<script>
const answers = ${JSON.stringify(ANSWERS)}
const log = document.querySelector('main')
function say(textContent, className = '') {
  log.append(Object.assign(document.createElement('p'), { textContent, className }))
  log.scrollTop = log.scrollHeight
}
function ask(question) {
  say(question, 'mine')
  setTimeout(() => say(answers[question] ?? 'I only know the answers to the questions above the field.'), 600)
}
for (const button of document.querySelectorAll('nav button')) button.onclick = () => ask(button.textContent)
document.forms[0].onsubmit = (event) => {
  event.preventDefault()
  const [field] = document.forms[0]
  if (field.value.trim()) ask(field.value.trim())
  field.value = ''
}
</script>`,
    ),
})
