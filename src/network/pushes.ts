import { onScopeDispose } from 'vue'
import { reportError } from '@/kernel/logger'

/** What the operator pushes, each with its data. Whoever acts on one adds it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Pushes {}
type Table = { [N in keyof Pushes]?: (data: Pushes[N]) => unknown }

const tables = new Set<Table>()

/** What pushes of these kinds do, until the page or the controller ends in whose set-up this is called. */
export function onPush(table: Table) {
  tables.add(table)
  onScopeDispose(() => tables.delete(table), true)
}

/** Takes a push to whoever it concerns. */
export function tellOwners(kind: string, data: unknown) {
  for (const table of [...tables])
    try {
      if (Object.hasOwn(table, kind)) (table as Record<string, (data: unknown) => unknown>)[kind]!(data)
    } catch (error) {
      reportError(error)
    }
}
