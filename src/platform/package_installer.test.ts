/*
 * Checks that `installPackage()` hands a package to the installer only if its application id and
 * its whole set of certificates match the running app. The native side is faked, so each row only
 * varies what `read()` reports.
 */
import { expect, test, vi } from 'vitest'
import { installPackage, type PackageIdentity } from './package_installer'

/**
 * `vi.mock()` runs before the imports, so the object that its factory returns must be hoisted too.
 */
const native = vi.hoisted(() => ({ running: vi.fn(), read: vi.fn(), install: vi.fn() }))
vi.mock('@capacitor/core', () => ({ registerPlugin: () => native }))

const app: PackageIdentity = { applicationId: 'com.nimbra.game', certificates: ['aa', 'bb'] }

test.each<[string, PackageIdentity | undefined, boolean]>([
  ['the same app', { ...app, certificates: ['bb', 'aa'] }, true],
  ['another app of the same makers', { ...app, applicationId: 'com.nimbra.test' }, false],
  ['the same name from other makers', { ...app, certificates: ['cc'] }, false],
  ['one signed by a stranger, too', { ...app, certificates: ['aa', 'bb', 'cc'] }, false],
  ['an unsigned one', { ...app, certificates: [] }, false],
  ['no package at all', undefined, false],
])('the installer gets %s: %o, %s', async (_, identity, installed) => {
  // Otherwise calls from earlier rows would count.
  native.install.mockClear()
  native.running.mockResolvedValue(app)
  native.read.mockResolvedValue({ identity })
  expect(await installPackage('1.5.0.apk')).toBe(installed)
  expect(native.install).toHaveBeenCalledTimes(installed ? 1 : 0)
})
