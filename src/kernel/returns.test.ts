/*
 * Tests `reloadScreen` with real layers and controllers: a `Page` notes its name when it is asked
 * to reload, and only the connection is mocked. Before the test, there is one controller without
 * an owner and a root page with its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Controller } from './controller'
import { locator } from './locator'
import { type Layer, navigator } from './navigator'
import { reloadScreen } from './returns'

/**
 * `vi.mock` is moved above the imports, so the object that it uses must be hoisted, too.
 */
const line = vi.hoisted(() => ({ connection: 'wifi' }))
vi.mock('@/platform/connectivity', () => ({ connections: async () => [line.connection] }))

let asked: string[] = []
class Page extends Controller {
  constructor(private readonly _name: string) {
    super()
  }
  override onReturn() {
    asked.push(this._name)
  }
}
const open = (name: string, owner?: Layer) =>
  locator.put(name as never, () => new Page(name) as never, '', owner)
const page = (name: string) => {
  const { layer } = navigator.to({})
  open(name, layer)
  return layer
}

beforeEach(() => {
  open('whole run')
  page('root')
})
afterEach(() => {
  for (const layer of [...navigator.layers]) navigator.remove(layer)
  locator.clear()
  line.connection = 'wifi'
})

test('controllers and views of the page on top reload when the phone is online', async () => {
  const wallet = page('wallet')
  const { layer: dialog } = navigator.dialog({})
  open('dialog', dialog)
  asked = []
  await reloadScreen()
  expect(asked).toEqual(['wallet', 'dialog'])

  asked = []
  line.connection = 'none'
  await reloadScreen()
  expect(asked).toEqual([])

  line.connection = 'wifi'
  dialog.close()
  wallet.close()
  // Closing the page starts the reload without awaiting it. `root` is the lowest layer, so the
  // controller without an owner is asked as well.
  await vi.waitFor(() => expect(asked).toEqual(['whole run', 'root']))
})
