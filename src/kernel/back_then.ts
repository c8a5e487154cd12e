import { type Arguments, navigator } from './navigator'

/** How long a page needs to be gone. */
const GONE = 200

async function goBack() {
  navigator.back()
  await new Promise((done) => setTimeout(done, GONE))
}

/** Closes the current page, and opens the route once it has gone; not again when it is what lies below. */
export async function backThenToNamed<T = unknown>(name: string, args?: Arguments): Promise<T | undefined> {
  await goBack()
  return navigator.top?.name === name ? undefined : navigator.toNamed<T>(name, args)
}

/** The same for a page without a route. */
export async function backThenTo<T = unknown>(
  ...page: Parameters<typeof navigator.to>
): Promise<T | undefined> {
  await goBack()
  return navigator.to<T>(...page)
}
