import { shared } from '@/kernel/requests'
import { isAnyRunning } from '@/network/attempt'

const typed = new WeakSet<EventTarget>()
addEventListener('input', ({ target }) => typed.add(target!), true)

const hasTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>('input, textarea')].some(
    (field) => typed.has(field) && field.value,
  )
/** Whether a reload would interrupt an order, a game or a payment page. */
const isBusy = () => isAnyRunning() || !!document.querySelector('.web-view, iframe')

/** Finds the address of the app's main script in the HTML of its page. Each release has another address. */
const startOf = (html: string) => /<script type="module"[^>]* src="([^"]+)/.exec(html)?.[1]

const findNewRelease = shared(async () => {
  // While offline, the app's page can't be loaded. The app then counts as up to date.
  const page = await fetch('/', { cache: 'no-store' }).catch(() => null)
  const newest = page?.ok && startOf(await page.text())
  if (!newest || newest === startOf(document.head.innerHTML)) return null
  // Loads each release only once. Otherwise a server that still returns the old page would cause endless reloads.
  return sessionStorage.getItem('release') === newest ? null : newest
})

function load(release: string) {
  sessionStorage.setItem('release', release)
  location.reload()
}

/**
 * Reloads the app if there is a new release, because the server no longer has the files of the old one. A reload
 * deletes what the player has typed. So if he has typed something, the app reloads only if `isStuck`: a page doesn't
 * load. Returns `true` if the player has to agree first, because the reload would interrupt a game or an order.
 */
export async function loadNewRelease(isStuck: boolean): Promise<boolean> {
  const newest = await findNewRelease()
  if (!newest) return false
  if (isBusy()) return true
  if (!hasTyped() || isStuck) load(newest)
  return false
}

/** Reloads the app once the player has agreed, even if that interrupts something. */
export async function loadAgreedRelease() {
  const newest = await findNewRelease()
  if (newest) load(newest)
}
