import { onScopeDispose } from 'vue'
import { reportError } from '@/kernel/logger'

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Table = Record<string, (payload: any) => unknown>

const tables = new Set<Table>()

/**
 * What pushes of these kinds do, until the page or the controller ends in whose set-up this is called. Those that come
 * as a notice are told by the kind of the notice.
 */
export function onPush(table: Table) {
  tables.add(table)
  onScopeDispose(() => tables.delete(table), true)
}

/** Takes a push to whoever it concerns. */
export function tellOwners(kind: string, payload: unknown) {
  for (const table of [...tables])
    try {
      if (Object.hasOwn(table, kind)) table[kind]!(payload)
    } catch (error) {
      reportError(error)
    }
}
