import { shared } from '@/kernel/requests'
import { hasOpenOrders } from '@/network/orders'

const typed = new WeakSet<EventTarget>()
addEventListener('input', ({ target }) => typed.add(target!), true)

const hasTyped = () =>
  [...document.querySelectorAll<HTMLInputElement>('input, textarea')].some(
    (field) => typed.has(field) && field.value,
  )
/** Whether an order, a game, or what the player does at the cashier's would be lost. */
const isBusy = () => hasOpenOrders() || !!document.querySelector('iframe')

/** The file that a release begins with; its name changes with each. */
const startOf = (html: string) => /<script type="module"[^>]* src="([^"]+)/.exec(html)?.[1]

const findNewRelease = shared(async () => {
  // Without a line there is nothing to compare.
  const page = await fetch('/', { cache: 'no-store' }).catch(() => null)
  const newest = page?.ok && startOf(await page.text())
  return newest && newest !== startOf(document.head.innerHTML) ? newest : null
})

/**
 * A new release takes the files of the one before away: what is missing since then comes with the app loaded anew.
 * Typed text holds that up until the player is stuck, since what he waits for can't come before.
 */
export async function loadNewRelease(isStuck: boolean) {
  const newest = await findNewRelease()
  if (!newest || isBusy() || (hasTyped() && !isStuck)) return
  // A server that gives out the old page again would make it a loop.
  if (sessionStorage.getItem('release') === newest) return
  sessionStorage.setItem('release', newest)
  location.reload()
}
