import { shared } from '@/kernel/requests'
import { hasOpenOrders } from '@/network/orders'

const typed = new WeakSet<EventTarget>()
addEventListener('input', ({ target }) => typed.add(target!), true)

/** Whether something would be lost: a text, an order, a game, or what the player does at the cashier's. */
const isBusy = () =>
  hasOpenOrders() ||
  [...document.querySelectorAll<HTMLInputElement>('input, textarea, iframe')].some(
    (field) => field.tagName === 'IFRAME' || (typed.has(field) && field.value),
  )

/** The file that a release begins with; its name changes with each. */
const startOf = (html: string) => /<script type="module"[^>]* src="([^"]+)/.exec(html)?.[1]

/** A new release takes the files of the one before away: what is missing since then comes with the app loaded anew. */
export const loadNewRelease = shared(async () => {
  // Without a line there is nothing to compare.
  const page = await fetch('/', { cache: 'no-store' }).catch(() => null)
  const newest = page?.ok && startOf(await page.text())
  if (!newest || newest === startOf(document.head.innerHTML) || isBusy()) return
  // A server that gives out the old page again would make it a loop.
  if (sessionStorage.getItem('release') === newest) return
  sessionStorage.setItem('release', newest)
  location.reload()
})
