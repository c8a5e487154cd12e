/*
 * Tells which app is running and in which version: Android reports both from the installed
 * package, a browser gets the configured id and the version in `package.json`.
 */
import { version } from '../../package.json'
import { isNative } from './native'
import { settings } from './settings'

export interface PackageInfo {
  /** The application id. */
  packageName: string
  version: string
}

export async function packageInfo(): Promise<PackageInfo> {
  if (!isNative) return { packageName: settings.applicationId, version }
  const { App } = await import('@capacitor/app')
  const info = await App.getInfo()
  return { packageName: info.id, version: info.version }
}
