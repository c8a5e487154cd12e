import { type Controller, closeController, startController } from './controller'

/** All controllers by name. Each controller's file adds its own to this interface. */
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
 * Finds controllers by name and tag, so that features needn't import each other. Registering a name again adds an
 * owner to the existing controller. A controller closes with its last owner. If it was registered without an owner,
 * it stays for the whole run of the app.
 */
export const locator = {
  /** Registers a controller that is created on first use. */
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

  /** Registers a controller and creates it at once. */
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

  /** Returns the controllers of these owners; with `withWholeRun`, also those that never close. */
  ownedBy: (owners: readonly object[], withWholeRun: boolean) =>
    [...entries.values()].flatMap(({ instance, owners: held }) =>
      instance && (owners.some((owner) => held.has(owner)) || (withWholeRun && held.has(wholeRun)))
        ? [instance]
        : [],
    ),

  isRegistered: (name: ControllerName, tag?: string) => entries.has(idOf(name, tag)),

  /** Removes an owner, and closes the controllers that have no owner left. */
  release(owner: object) {
    for (const [id, entry] of entries) {
      if (!entry.owners.delete(owner) || entry.owners.size) continue
      entries.delete(id)
      if (entry.instance) closeController(entry.instance)
    }
  },

  /** For tests: closes and removes all controllers. */
  clear() {
    for (const entry of entries.values()) if (entry.instance) closeController(entry.instance)
    entries.clear()
  },
}
