import { navigator } from './navigator'

/** How long a page needs to be gone. */
const GONE = 200

async function goBack() {
  navigator.back()
  await new Promise((done) => setTimeout(done, GONE))
}

/** Closes the current page, and opens the route once it has gone; not again when it is what lies below. */
export const backThenToNamed = (async (...[name, args]: Parameters<typeof navigator.toNamed>) => {
  await goBack()
  return navigator.top?.name === name ? undefined : navigator.toNamed(name, args)
}) as (...page: Parameters<typeof navigator.toNamed>) => Promise<unknown>

/** The same for a page without a route. */
export async function backThenTo<T = unknown>(
  ...page: Parameters<typeof navigator.to>
): Promise<T | undefined> {
  await goBack()
  return navigator.to<T>(...page)
}
