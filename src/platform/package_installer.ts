import { registerPlugin } from '@capacitor/core'

/** Which app a package contains, and who has signed it. */
export interface PackageIdentity {
  applicationId: string
  /** The SHA-256 digests of the certificates that the app package is signed with. */
  certificates: string[]
}

/** The functions of the app's native code. Paths are relative to the app's private files. */
interface PackageInstaller {
  running(): Promise<PackageIdentity>
  /** `identity` is missing if the file is no valid package. */
  read(file: { path: string }): Promise<{ identity?: PackageIdentity }>
  /** Opens the file in the system's installer, which asks the player whether to install it. */
  install(file: { path: string }): Promise<void>
}

const installer = registerPlugin<PackageInstaller>('PackageInstaller')

const makerOf = ({ applicationId, certificates }: PackageIdentity) =>
  certificates.length ? [applicationId, ...[...certificates].sort()].join() : null

/**
 * Installs a package of this app. Returns `false` if the package is another app or has other signatures, and throws
 * if this build can't install packages.
 */
export async function installPackage(path: string): Promise<boolean> {
  const self = makerOf(await installer.running())
  const { identity } = await installer.read({ path })
  if (!self || !identity || makerOf(identity) !== self) return false
  await installer.install({ path })
  return true
}
