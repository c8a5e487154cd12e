/*
 * Serves a support chat as one page that needs nothing more from the server once it is loaded. The
 * route picks the visitor's language, takes the support texts in it, and writes a table from
 * question to answer into the page's script. From there the browser does the work: a tap on a
 * question and a line that the visitor types both go through `ask`, which shows the question and,
 * 600 ms later, its answer or the text for unknown questions.
 */
import { serve } from '../core'
import { textsOf } from '../texts'
import { languageOf, page } from '../web_page'

/** The questions that this sample chat can answer, as named in `texts.ts`. */
const QUESTIONS = ['deposit', 'withdrawal', 'login', 'person'] as const

const STYLE = `body{display:flex;flex-direction:column;height:100vh}
main{flex:1;display:flex;flex-direction:column;align-items:flex-start;gap:10px;padding:16px 12px;overflow-y:auto}
main *{max-width:84%;padding:10px 14px;border-radius:12px;border-start-start-radius:2px;background:var(--background3)}
main .mine{align-self:flex-end;border-radius:12px;border-start-end-radius:2px;background:var(--accent-dark)}
nav{display:flex;flex-wrap:wrap;gap:8px;padding:12px}nav button{padding:8px 14px;border:1px solid var(--accent);border-radius:20px;color:var(--accent-light)}
form{display:flex;gap:8px;padding:10px 12px 12px;border-top:1px solid var(--divider);background:var(--background2)}
input{flex:1;min-width:0;height:44px;padding:0 14px;border:0;border-radius:6px;background:var(--background3);color:inherit;font:inherit;outline:0}
form button{padding:0 18px;border-radius:6px;background:var(--gradient-main)}`

serve({
  'GET /operator/live_chat': (call) => {
    const language = languageOf(call)
    const texts = textsOf('support', language)
    // The key is the translated question itself, because the script looks an answer up by the text
    // of the tapped button. `deposit` thus leads from `texts.deposit` to `texts.depositAnswer`,
    // and each name in `QUESTIONS` needs both texts. A typed question has to match a button's text
    // exactly, apart from spaces around it, to find its answer.
    const answers = Object.fromEntries(QUESTIONS.map((name) => [texts[name], texts[`${name}Answer`]]))
    return page(
      texts.title,
      STYLE,
      `<main role="log"><p>${texts.hello}</p></main>
<nav>${Object.keys(answers)
        .map((question) => `<button>${question}</button>`)
        .join('')}</nav>
<form><input placeholder="${texts.write}" aria-label="${texts.write}" autocomplete="off"><button>${texts.send}</button></form>
<script>
const answers = ${JSON.stringify(answers)}
const log = document.querySelector('main')
function say(textContent, className = '') {
  log.append(Object.assign(document.createElement('p'), { textContent, className }))
  log.scrollTop = log.scrollHeight
}
function ask(question) {
  say(question, 'mine')
  setTimeout(() => say(answers[question] ?? ${JSON.stringify(texts.unknown)}), 600)
}
for (const button of document.querySelectorAll('nav button')) button.onclick = () => ask(button.textContent)
document.forms[0].onsubmit = (event) => {
  event.preventDefault()
  const [field] = document.forms[0]
  if (field.value.trim()) ask(field.value.trim())
  field.value = ''
}
</script>`,
      { language },
    )
  },
})
