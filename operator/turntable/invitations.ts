/*
 * Builds the two HTML pages of an invitation: one for a browser, which leads into the app, and one
 * with the button that helps the inviter. Both find the inviter by an id in the query, and show a
 * notice that the invitation has ended if there is no such player. The first page hands the same
 * id on to the second in its link.
 */
import type { Call } from '../core'
import { appLink, CALL, nameOf, sitePage } from '../jackpot/site_page'
import { playerById } from '../players'

const PICTURE = '<img src="/operator/turntable/wheel.svg" alt="" style="border-radius:0">'

/**
 * The page that a shared link opens in a browser: "?c=CODE/activityCode=freeSpin/otherParam={…}/invitePlayrId=1001".
 */
export function publicPage({ query }: Call) {
  // The id is cut out of the middle of `c`. Without `c` or without digits after the name, the
  // lookup gets NaN.
  const player = playerById(Number(/invitePlayrId=(\d+)/.exec(query.get('c') ?? '')?.[1]))
  if (!player) return sitePage('Kelvo', '<h1>This invitation has ended</h1>')
  return sitePage(
    'Free spins',
    `${PICTURE}<h1>Spin for $100</h1><p>Your help brings ${nameOf(player)} another spin, and you a wheel of your own.</p>${appLink(`/turntable-help?s=${player.id}`, player.inviteCode)}`,
  )
}

/** The page that the app shows to a friend who follows the invitation. */
export function helpPage({ query }: Call) {
  const player = playerById(Number(query.get('s')))
  if (!player) return sitePage('Kelvo', '<h1>This invitation has ended</h1>')
  // The button is disabled before the request, so a second tap can't send another one. A code
  // other than zero shows the server's message instead of the thanks.
  return sitePage(
    'Free spins',
    `<button class="close" aria-label="Close">×</button>${PICTURE}<h1>Help a friend to $100</h1>
<p>Your help brings ${nameOf(player)} another spin.</p><p id="thanks" role="status"></p><button id="help">Help</button>
<script>
${CALL}
document.querySelector('.close').onclick = () => FlutterChannel.postMessage('{"event":"close"}')
const help = document.querySelector('#help')
help.onclick = async () => {
  help.disabled = true
  const { code, message } = await call('/operator/turntable/help', { player: ${player.id} })
  say(code ? message : 'Thank you! Your own wheel waits in the bonus centre.')
  help.remove()
}
</script>`,
  )
}
