import { onScopeDispose } from 'vue'
import { reportError } from '@/kernel/logger'

/** All kinds of push messages, with the type of their data. Each feature adds the kinds that it handles. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Pushes {}
type Table = { [N in keyof Pushes]?: (data: Pushes[N]) => unknown }

const tables = new Set<Table>()

/** Registers a handler for each kind of push message in `table`, until the calling page or controller ends. */
export function onPush(table: Table) {
  tables.add(table)
  onScopeDispose(() => tables.delete(table), true)
}

/** Passes a push to all handlers of its kind. */
export function tellOwners(kind: string, data: unknown) {
  for (const table of [...tables])
    try {
      if (Object.hasOwn(table, kind)) (table as Record<string, (data: unknown) => unknown>)[kind]!(data)
    } catch (error) {
      reportError(error)
    }
}
