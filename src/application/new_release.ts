import { shared } from '@/kernel/requests'
import { isAnyRunning } from '@/network/attempt'

const typed = new WeakSet<EventTarget>()
addEventListener('input', ({ target }) => typed.add(target!), true)

const hasTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>('input, textarea')].some(
    (field) => typed.has(field) && field.value,
  )
/** Whether an order, a game, or what the player does at the cashier's would be lost. */
const isBusy = () => isAnyRunning() || !!document.querySelector('.web-view, iframe')

/** The file that a release begins with; its name changes with each. */
const startOf = (html: string) => /<script type="module"[^>]* src="([^"]+)/.exec(html)?.[1]

const findNewRelease = shared(async () => {
  // Without a line there is nothing to compare.
  const page = await fetch('/', { cache: 'no-store' }).catch(() => null)
  const newest = page?.ok && startOf(await page.text())
  if (!newest || newest === startOf(document.head.innerHTML)) return null
  // A server that gives out the old page again would make it a loop.
  return sessionStorage.getItem('release') === newest ? null : newest
})

function load(release: string) {
  sessionStorage.setItem('release', release)
  location.reload()
}

/**
 * A new release takes the files of the one before away: what is missing since then comes with the app loaded anew.
 * Typed text holds that up until the player is stuck, since what he waits for can't come before. Tells whether it needs
 * his word, as over a game or an order.
 */
export async function loadNewRelease(isStuck: boolean): Promise<boolean> {
  const newest = await findNewRelease()
  if (!newest) return false
  if (isBusy()) return true
  if (!hasTyped() || isStuck) load(newest)
  return false
}

/** The player has agreed to it, whatever it ends. */
export async function loadAgreedRelease() {
  const newest = await findNewRelease()
  if (newest) load(newest)
}
