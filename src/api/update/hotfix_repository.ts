import { Application } from '@/session/application'
import { renewReplacedAssets } from '@/common/pictures/asset_url'
import { logger, LogLevel } from '@/kernel/logger'
import { id, integer, record, text } from '@/kernel/record'
import { HttpService } from '@/network/http_service'
import { codePatches } from '@/platform/code_patches'
import { documents } from '@/platform/files'
import { putInPlace } from '@/platform/put_in_place'
import { downloadFile } from './download_file'
import { unpack } from './unpack'

/** The newest asset set, or the newest patch of the code. */
export class HotFixBean extends record({
  /** Where the set's archive lies. */
  appUrls: text,
  /** The number of a set; the code version that a patch leads to. */
  version: text,
  appSize: text,
  appUpdateTime: text,
  /** 1 when the set is used as soon as it is there; otherwise a patch will ask for it. */
  isEffect: integer,
  /** 1 when the player is told to start the app anew. */
  isHint: integer,
  client: text,
  id,
  /** What the player reads as the version of a patch. */
  exhibitVersion: text,
  /** The number of the set that a patch needs. */
  minVersion: text,
}) {}

const ASSETS = 'assets'
/** A set waits here until all of it is there; the mark tells that it is, and only has to take its place. */
const NEXT = 'hot_assets/next'
const WHOLE = 'hot_assets/next_is_whole'

/** Asset sets and code patches: what the server offers, and what lies on the device. */
export class HotfixRepository {
  static getHotfixAssets = (codeVersion: string) => newest('/api/web/game/getAppHotVersion', codeVersion)
  static getHotfixCode = (codeVersion: string) => newest('/api/web/game/getAppHotVersionCode', codeVersion)

  static getDownloadPathWithVersion = (version: string) => `hot_assets/${version}.zip`
  static downloadZip = downloadFile

  /** Puts a set in the place of the one before. When it cannot, that one stays and the archive goes. */
  static async unzipFileToAssetsPath(archive: string) {
    try {
      await documents.remove(WHOLE)
      await documents.remove(NEXT)
      const files = await unpack(await documents.read(archive))
      for (const [path, file] of files) await documents.write(`${NEXT}/${path}`, file)
      await documents.write(WHOLE, 'whole')
      logger.logs(`Unpacked ${archive}: ${[...files.keys()].join(', ')}`)
    } catch (error) {
      await documents.remove(archive)
      await documents.remove(NEXT)
      throw error
    }
    await HotfixRepository.finishUnpacking()
  }

  /** Lets a whole set take its place, also when the app was closed in the middle of that. */
  static async finishUnpacking() {
    if (await documents.exists(WHOLE)) {
      if ((await documents.list(NEXT)).length) await putInPlace(NEXT, ASSETS)
      await documents.remove(WHOLE)
    }
    await documents.remove(NEXT)
    await renewReplacedAssets()
  }

  /** Tells whether there was a set. */
  static async deleteAssetsPath(): Promise<boolean> {
    try {
      return await documents.remove(ASSETS)
    } catch (error) {
      logger.log(LogLevel.w, `The asset set stays: ${String(error)}`)
      return false
    } finally {
      await renewReplacedAssets()
    }
  }

  /** The number of the set in use, as its own file tells. */
  static readAssetsVersion = () =>
    documents.read(`${ASSETS}/version`).then(
      (file) => file.text(),
      () => null,
    )

  /** The installed version, with the number of the running patch in the place of its last part. */
  static async getAppCodeVersion(): Promise<string> {
    const version = await Application.getAppVersion()
    return `${HotfixRepository.removeLastVersionPart(version)}.${await codePatches.running()}`
  }

  static getLastVersionPart = (version: string) => version.split('.').at(-1)!
  static removeLastVersionPart = (version: string) => version.replace(/\.[^.]*$/, '')
}

/** None when there is nothing newer, and none on any failure. */
async function newest(path: string, version: string): Promise<HotFixBean | null> {
  try {
    const { code, data } = await HttpService.to.httpClient.post(path, {
      data: { version, currentVersion: version },
    })
    return code === 0 && data.data ? HotFixBean.fromJson(data.data) : null
  } catch (error) {
    logger.log(LogLevel.w, `${path}: ${String(error)}`)
    return null
  }
}
