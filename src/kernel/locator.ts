import { type Controller, closeController, startController } from './controller'

/** What can be found by name. Each controller's own file adds its line. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Controllers {}
export type ControllerName = keyof Controllers & string

interface Entry {
  create: () => Controller
  instance?: Controller
  owners: Set<object>
}

const entries = new Map<string, Entry>()
const wholeRun = {}
const idOf = (name: string, tag = '') => `${name}#${tag}`

function start(entry: Entry) {
  if (!entry.instance) {
    entry.instance = entry.create()
    startController(entry.instance)
  }
  return entry.instance
}

/**
 * Finds controllers by name and tag, so that pages of different areas need not import each other.
 * The first registration wins; whoever registers the same name again owns the same instance, which ends with
 * its last owner. Without an owner it lives for the whole run.
 */
export const locator = {
  /** Registers a controller that is made when it is first looked for. */
  lazyPut<N extends ControllerName>(
    name: N,
    create: () => Controllers[N],
    tag?: string,
    owner: object = wholeRun,
  ) {
    const id = idOf(name, tag)
    const entry = entries.get(id)
    if (entry) entry.owners.add(owner)
    else entries.set(id, { create: create as () => Controller, owners: new Set([owner]) })
  },

  /** Registers a controller and makes it at once. */
  put<N extends ControllerName>(
    name: N,
    create: () => Controllers[N],
    tag?: string,
    owner: object = wholeRun,
  ): Controllers[N] {
    locator.lazyPut(name, create, tag, owner)
    return locator.find(name, tag)
  },

  find<N extends ControllerName>(name: N, tag?: string): Controllers[N] {
    const entry = entries.get(idOf(name, tag))
    if (!entry) throw new Error(`${idOf(name, tag)} is not registered`)
    return start(entry) as Controllers[N]
  },

  /** The controllers that these owners hold, and those of the whole run if wanted. */
  ownedBy: (owners: readonly object[], withWholeRun: boolean) =>
    [...entries.values()].flatMap(({ instance, owners: held }) =>
      instance && (owners.some((owner) => held.has(owner)) || (withWholeRun && held.has(wholeRun)))
        ? [instance]
        : [],
    ),

  isRegistered: (name: ControllerName, tag?: string) => entries.has(idOf(name, tag)),

  /** Ends what this owner alone still holds. */
  release(owner: object) {
    for (const [id, entry] of entries) {
      if (!entry.owners.delete(owner) || entry.owners.size) continue
      entries.delete(id)
      if (entry.instance) closeController(entry.instance)
    }
  },

  /** Tests begin with an empty house. */
  clear() {
    for (const entry of entries.values()) if (entry.instance) closeController(entry.instance)
    entries.clear()
  },
}
