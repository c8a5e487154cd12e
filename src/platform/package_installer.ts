import { registerPlugin } from '@capacitor/core'

/** Who made a package. */
export interface PackageIdentity {
  applicationId: string
  /** The SHA-256 digests of the certificates that it is signed with. */
  certificates: string[]
}

/** Paths lead from the app's private files. */
interface PackageInstaller {
  running(): Promise<PackageIdentity>
  /** None when the file is no sound package. */
  read(file: { path: string }): Promise<{ identity?: PackageIdentity }>
  /** Hands the file to the system's installer, which asks the player. */
  install(file: { path: string }): Promise<void>
}

const installer = registerPlugin<PackageInstaller>('PackageInstaller')

const makerOf = ({ applicationId, certificates }: PackageIdentity) =>
  certificates.length ? [applicationId, ...[...certificates].sort()].join() : null

/** False when the file is no newer self of this app; it is not installed then. Fails where nothing can install. */
export async function installPackage(path: string): Promise<boolean> {
  const self = makerOf(await installer.running())
  const { identity } = await installer.read({ path })
  if (!self || !identity || makerOf(identity) !== self) return false
  await installer.install({ path })
  return true
}
