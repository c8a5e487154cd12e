/*
 * Renders the pages on which a prize is shared and friends help with it. eventPage makes handlers
 * for pages inside the app, whose buttons send messages through FlutterChannel or request the help
 * themselves; publicPage serves a browser and ends in a link into the app. Both find the prize by
 * the id in the address and show the same banner, text and circles for helpers.
 */
import type { Call } from '../core'
import type { Player } from '../players'
import { type Activity, activities } from './activities'
import { jackpotIdOf, type Prize } from './prizes'
import { HELPERS_WANTED, prizeById } from './shares'
import { appLink, CALL, nameOf, sitePage } from './site_page'

/**
 * Two helpers give ✓ ✓ 3 4 5. After a successful help, the page's script fills the first circle
 * that lacks the class, so circles must be filled from the left.
 */
const friends = (helpers: Player[]) =>
  `<ol>${Array.from({ length: HELPERS_WANTED }, (_, i) => `<li class="${helpers[i] ? 'here' : ''}">${helpers[i] ? '✓' : i + 1}</li>`).join('')}</ol>`

const banner = ({ art }: Activity) => `<img src="/operator/jackpot/${art}.svg" alt="">`

/**
 * Runs in the browser, when the share button is pressed. It draws the first image on the page, so
 * the banner has to stay the first one. An image from another origin, loaded without CORS, would
 * make toDataURL throw.
 */
const POSTER = `function poster() {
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
}`

/**
 * Returns HTML. Without a prize, or for its winner, it speaks to the player, otherwise about the
 * winner. The five is written out here, while the circles follow HELPERS_WANTED.
 */
const text = (activity: Activity, player: Player | null, prize?: Prize) =>
  !prize || prize.winner === player
    ? `${player ? `${nameOf(player)}, share` : 'Share'} your win in the ${activity.name}: when five friends have helped, each of you gets a part.`
    : `${nameOf(prize.winner)} has won in the ${activity.name}. When five friends have helped, each of you gets a part.`

/** The page that the app shows for a shared prize. The winner can share it there, and friends can help. */
export function eventPage(kind: 'attached' | 'invited' | 'game-share') {
  return ({ player, query }: Call) => {
    const prize = prizeById(query.get('id'))
    // An id that matches no prize still gives a page: the activity then comes from the address, or
    // is the first in the list.
    const activity =
      prize?.activity ?? activities.find(({ id }) => id === Number(query.get('a'))) ?? activities[0]!
    const canHelp = player && prize && prize.winner !== player && !prize.helpers.includes(player)
    // The script holds the id in quotes, because it is beyond 2^53 and would lose its last digits
    // as a JavaScript number.
    return sitePage(
      activity.name,
      `${kind === 'game-share' ? '' : '<button class="close" data-event="close" aria-label="Close">×</button>'}
${banner(activity)}<h1>${canHelp ? 'Help a friend to a prize' : 'Your prize grows with your friends'}</h1>
<p>${text(activity, player, prize)}</p>${friends(prize?.helpers ?? [])}<p id="thanks" role="status"></p>
${canHelp ? '<button id="help">Help</button>' : player ? '<button data-event="share">Share</button>' : '<button data-event="login">Log in</button>'}
<button class="plain" data-event="claim" data-type="${kind}">My shares</button>
<script>
const id = '${prize?.id ?? ''}'
${CALL}
${POSTER}
for (const button of document.querySelectorAll('[data-event]'))
  button.onclick = () => {
    const { event, type } = button.dataset
    FlutterChannel.postMessage(JSON.stringify({ event, type, ...(event === 'share' && { poster: poster() }) }))
  }
const help = document.querySelector('#help')
if (help)
  help.onclick = async () => {
    help.disabled = true
    const { code, message } = await call('/operator/jackpot/help', { id })
    say(code ? message : 'Thank you for helping!')
    const free = document.querySelector('li:not(.here)')
    if (!code) Object.assign(free, { className: 'here', textContent: '✓' })
    help.remove()
  }
window.receiveDataFromFlutter = () => say('Thank you for sharing!')
</script>`,
    )
  }
}

/** The page that a shared link opens in a browser: "?id=7/a=3/p=12/s=1001/t=1/now=…/c=CODE". */
export function publicPage({ query }: Call) {
  // With slashes as separators, the whole query is parsed as one value, which toString writes as
  // id=7%2Fa%3D3. The replacements turn that into id=7&a=3, so no value can itself contain a slash
  // or an equals sign.
  const given = new URLSearchParams(query.toString().replace(/%2F/g, '&').replace(/%3D/g, '='))
  const prize = prizeById(given.get('id'))
  if (!prize) return sitePage('Kelvo', '<h1>This share has ended</h1>')
  const { activity, helpers, winner, type } = prize
  // Built from the prize that was found, so only its id and the invitation code are taken from the
  // address.
  const share = `id=${prize.id}&a=${activity.id}&p=${jackpotIdOf(prize)}&s=${winner.id}&t=${type}`
  const link = appLink(`/jackpot-invited?${share}`, given.get('c') ?? '')
  return sitePage(
    activity.name,
    `${banner(activity)}<h1>Help a friend to a prize</h1><p>${text(activity, null, prize)}</p>${friends(helpers)}${link}`,
  )
}
