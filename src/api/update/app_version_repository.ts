import { logger, LogLevel } from '@/kernel/logger'
import { id, integer, list, of, record, text } from '@/kernel/record'
import { HttpService } from '@/network/http_service'
import { documents } from '@/platform/files'
import { installPackage } from '@/platform/package_installer'
import { downloadFile } from './download_file'

/** `completed`: the package is on the device. */
export type AppVersionDownloadStatus = 'none' | 'downloading' | 'completed' | 'failed'

/** What is new in a version, in one language. */
export class AppVersionLanguageBean extends record({ language: text, name: text }) {}

/** A published version of the Android package. */
export class AppVersionBean extends record({
  /** In bytes. */
  appSize: text,
  hashCode: text,
  appUpdateTime: text,
  appUrl: text,
  createTime: text,
  id,
  languageList: list(of(AppVersionLanguageBean)),
  /** 1: the version is offered. */
  status: integer,
  tid: integer,
  /** 1: the player can't use the app without this update. */
  type: integer,
  updateBy: text,
  updateTime: text,
  version: text,
}) {
  downloadStatus: AppVersionDownloadStatus = 'none'

  get path() {
    return AppVersionRepository.getFileFullPathWithVersion(this.version ?? '')
  }

  checkHasDownload() {
    return documents.exists(this.path)
  }

  /** Returns what is new in this version. The server lists the text in the player's language first. */
  getText() {
    return this.languageList?.[0]?.name ?? ''
  }

  /** The size of a part of the package, as text. `part` is a fraction: 0.5 for half of the package. */
  getAppSizeString(part: number) {
    return AppVersionRepository.formatBytes(Math.trunc((Number(this.appSize) || 0) * part))
  }
}

function partsOf(version: string) {
  if (!/^\d+(\.\d+)*$/.test(version)) throw new TypeError(`"${version}" is no version`)
  return version.split('.').map(Number)
}

export class AppVersionRepository {
  static async getUpdateAppVersionBean() {
    const { code, data } = await HttpService.to.httpClient.post('/api/web/game/appVersion', { data: {} })
    return code === 0 && data.data ? AppVersionBean.fromJson(data.data) : null
  }

  static checkIfNeedUpdate = (published: string, installed: string) =>
    AppVersionRepository.compareVersion(installed, published) === -1

  /**
   * Returns 1 if version `a` is newer than `b`, -1 if it is older, else 0. Throws unless both are whole numbers
   * joined by dots.
   */
  static compareVersion(a: string, b: string): -1 | 0 | 1 {
    const [ours, theirs] = [partsOf(a), partsOf(b)]
    for (let i = 0; i < Math.max(ours.length, theirs.length); i++) {
      const difference = (ours[i] ?? 0) - (theirs[i] ?? 0)
      if (difference) return difference > 0 ? 1 : -1
    }
    return 0
  }

  /** Where a downloaded package is stored: the system's installer can read this folder only. */
  static getFileFullPathWithVersion = (version: string) => `packages/${version}.apk`

  static downloadApk = downloadFile

  /**
   * Opens a package in the system's installer. If it isn't signed by the makers of this app, it is deleted instead,
   * and the result is `false`.
   */
  static async installApk(path: string): Promise<boolean> {
    try {
      if (await installPackage(path)) return true
      logger.log(LogLevel.e, `${path} is no package of this app`)
      await documents.remove(path)
      return false
    } catch (error) {
      logger.log(LogLevel.e, `${path} could not be installed: ${String(error)}`)
      return true
    }
  }

  static formatBytes(bytes: number) {
    const units = { GB: 2 ** 30, MB: 2 ** 20, KB: 2 ** 10 }
    for (const [unit, size] of Object.entries(units))
      if (bytes >= size) return `${(bytes / size).toFixed(2)} ${unit}`
    return `${bytes} B`
  }
}
