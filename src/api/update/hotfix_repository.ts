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

/** An update that doesn't need a new package: a set of pictures and animations, or a patch of the code. */
export class HotFixBean extends record({
  /** The address of the archive with the new pictures and animations. */
  appUrls: text,
  /** For new pictures: the number of their set. For a patch: the version that the app's code has with this patch. */
  version: text,
  appSize: text,
  appUpdateTime: text,
  /**
   * 1: the new pictures are used as soon as they are downloaded. Otherwise they are used once a patch of the code
   * needs them.
   */
  isEffect: integer,
  /** 1: the player is asked to restart the app. */
  isHint: integer,
  client: text,
  id,
  /** The version that players see once the patch is installed. */
  exhibitVersion: text,
  /** The number of the set of pictures that the patch needs. */
  minVersion: text,
}) {}

const ASSETS = 'assets'
/**
 * A new set of pictures is unpacked into the folder `NEXT`. The file `WHOLE` marks the new set as complete: only then
 * may it replace the current set.
 */
const NEXT = 'hot_assets/next'
const WHOLE = 'hot_assets/next_is_whole'

/** Finds new pictures for the app and patches of its code. Installs the pictures. */
export class HotfixRepository {
  static getHotfixAssets = (codeVersion: string) => fetchNewest('/api/web/game/getAppHotVersion', codeVersion)
  static getHotfixCode = (codeVersion: string) =>
    fetchNewest('/api/web/game/getAppHotVersionCode', codeVersion)

  static getDownloadPathWithVersion = (version: string) => `hot_assets/${version}.zip`
  static downloadZip = downloadFile

  /**
   * Unpacks an archive with new pictures, which replace the current ones. If unpacking fails, the current pictures
   * stay and the archive is deleted.
   */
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

  /**
   * Replaces the current pictures with the new ones, if all of the new ones are unpacked. Also called at each start,
   * because the app may have been closed before it had finished this.
   */
  static async finishUnpacking() {
    if (await documents.exists(WHOLE)) {
      if ((await documents.list(NEXT)).length) await putInPlace(NEXT, ASSETS)
      await documents.remove(WHOLE)
    }
    await documents.remove(NEXT)
    await renewReplacedAssets()
  }

  /** Deletes the downloaded pictures, so that the built-in ones show again. Returns whether there were any. */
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

  /** The number of the downloaded set of pictures; `null` if the app uses its built-in pictures. */
  static readAssetsVersion = () =>
    documents.read(`${ASSETS}/version`).then(
      (file) => file.text(),
      () => null,
    )

  /**
   * The installed version, with the number of the running patch as its last part. For example, "1.4.0" with patch 3
   * is "1.4.3".
   */
  static async getAppCodeVersion(): Promise<string> {
    const version = await Application.getAppVersion()
    return `${HotfixRepository.removeLastVersionPart(version)}.${await codePatches.running()}`
  }

  static getLastVersionPart = (version: string) => version.split('.').at(-1)!
  static removeLastVersionPart = (version: string) => version.replace(/\.[^.]*$/, '')
}

/** Fetches the newest update; `null` if there is none or the request fails. */
async function fetchNewest(path: string, version: string): Promise<HotFixBean | null> {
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
