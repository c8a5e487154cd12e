import { reportError } from '@/kernel/logger'

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Heard = (payload: any) => unknown

const owners = new Map<string, Heard[]>()

/** What pushes of these kinds do; those that come as a notice are told by the kind of the notice. */
export function onPush(table: Record<string, Heard>) {
  for (const [kind, heard] of Object.entries(table)) owners.set(kind, [...(owners.get(kind) ?? []), heard])
}

/** Takes a push to whoever it concerns. */
export function tellOwners(kind: string, payload: unknown) {
  for (const heard of owners.get(kind) ?? [])
    try {
      heard(payload)
    } catch (error) {
      reportError(error)
    }
}
