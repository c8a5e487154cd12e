import { AppVersionRepository } from '@/api/update/app_version_repository'
import { type HotFixBean, HotfixRepository } from '@/api/update/hotfix_repository'
import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, reportError } from '@/kernel/logger'
import type { Layer } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { oneAtATime } from '@/kernel/requests'
import { type InAppRouteListener, InAppNavigatorObserver } from '@/kernel/route_observer'
import { codePatches } from '@/platform/code_patches'
import { documents } from '@/platform/files'
import { AppLifecycleEvent } from '@/session/application'

declare module '@/kernel/locator' {
  interface Controllers {
    HotfixService: HotfixService
  }
}

const GAME = '/game'
/** How many seconds must pass before the app checks for updates again. */
const BETWEEN_CHECKS = 360
const PATCH_DOWNLOADS = 6

const now = () => Math.floor(Date.now() / 1000)
/** Reads a version number. Anything but a whole number counts as 0. */
const numberOf = (text: string | null) => (/^\d+$/.test(text?.trim() ?? '') ? Number(text) : 0)
const shownVersionKey = (codeVersion: string) => `hotfix_assets_show_version_${codeVersion}_save_key`

/** Updates pictures and code without a new app package, but never while a game is open. */
export class HotfixService extends Controller implements InAppRouteListener {
  /** The version of the pictures in the app package. */
  readonly appAssetsVersion = 26
  showVersion = '1.0.0.0'
  /** An update has been installed, and takes effect at the next start of the app. */
  restartIsReady = false
  /** The updates that the last check has found; `null` for none. */
  assetsBean: HotFixBean | null = null
  codeBean: HotFixBean | null = null
  assetsCancelToken: AbortController | null = null

  private readonly _oneAtATime = oneAtATime()
  /** Finishes unpacking an update that was interrupted when the app was closed. The first check waits for this. */
  private _unpacking?: Promise<void>
  private _lastCheckTime = 0
  private _stopRetry = () => {}

  override async onInit() {
    const observer = InAppNavigatorObserver._instance
    observer.listeners.push(this)
    this.own(() => observer.removeListener(this))
    EventBusUtils.getInstance().on(AppLifecycleEvent, ({ state }) => this._lifecycleChanged(state))
    this._unpacking = HotfixRepository.finishUnpacking()
    await this._unpacking
    await this.updateShowVersion()
  }

  override onReady() {
    this.after(3000, () => this.checkUpdate().catch(reportError))
  }

  private _lifecycleChanged(state: AppLifecycleEvent['state']) {
    if (state !== 'resumed' || this._lastCheckTime >= now() - BETWEEN_CHECKS) return
    this._lastCheckTime = now()
    this.checkUpdate().catch(reportError)
  }

  didInAppRoutePush({ name }: Layer) {
    if (name === GAME) this.assetsCancelToken?.abort()
  }

  private get _isPlaying() {
    return InAppNavigatorObserver._instance.routes.some(({ name }) => name === GAME)
  }

  async checkUpdate() {
    if (this._isPlaying) return logger.logs('No check for updates while a game is open')
    await this._oneAtATime(async () => {
      await this._unpacking?.catch(() => {})
      await this.getHotfixAssetsBean()
      await this.checkAssetsUpdate()
      await this.getHotfixCodeBean()
      await this.checkCodeUpdate()
    })
  }

  async getHotfixAssetsBean() {
    this.assetsBean = await HotfixRepository.getHotfixAssets(await HotfixRepository.getAppCodeVersion())
  }

  async getHotfixCodeBean() {
    this.codeBean = await HotfixRepository.getHotfixCode(await HotfixRepository.getAppCodeVersion())
  }

  async checkAssetsUpdate() {
    if (!this.assetsBean) return
    const { appUrls, isEffect, isHint } = this.assetsBean
    const version = numberOf(this.assetsBean.version)
    if (version <= (await this.getCurrentUseAssetsVersion())) return
    const isThere =
      (await this.checkAssetsFileExistsInWithVersion(version)) ||
      (await this.downloadAssetsFileWith(version, appUrls ?? ''))
    if (!isThere) return this._retryAssets()
    if (isEffect !== 1) return
    await this._useAssets(version)
    if (isHint === 1) this.restartIsReady = true
  }

  /** Repeats a download that has failed, or was stopped by a game, as soon as no game is open. */
  private _retryAssets() {
    this._stopRetry()
    this._stopRetry = this.after(1000, () => {
      if (this._isPlaying || this._oneAtATime.busy) this._retryAssets()
      else this._oneAtATime(() => this.checkAssetsUpdate()).catch(reportError)
    })
  }

  async downloadAssetsFileWith(version: number, address: string): Promise<boolean> {
    // Nothing is downloaded while a game is open. One may have been opened since the check for updates began.
    if (this._isPlaying) return false
    const cancel = (this.assetsCancelToken = new AbortController())
    const path = await HotfixRepository.downloadZip(address, this._archiveOf(version), cancel)
    this.assetsCancelToken = null
    return path !== null
  }

  checkAssetsFileExistsInWithVersion = (version: number) => documents.exists(this._archiveOf(version))

  private _archiveOf = (version: number) => HotfixRepository.getDownloadPathWithVersion(String(version))
  private _useAssets = (version: number) => HotfixRepository.unzipFileToAssetsPath(this._archiveOf(version))

  /** The version of the pictures in use. Deletes downloaded pictures if the app package has newer ones. */
  async getCurrentUseAssetsVersion(): Promise<number> {
    const version = numberOf(await HotfixRepository.readAssetsVersion())
    if (version > this.appAssetsVersion) return version
    if (version) await HotfixRepository.deleteAssetsPath()
    return this.appAssetsVersion
  }

  async checkCodeUpdate() {
    if (!this.codeBean) return
    const { exhibitVersion, isHint } = this.codeBean
    const version = this.codeBean.version ?? ''
    const assets = numberOf(this.codeBean.minVersion)
    const needsAssets = assets > (await this.getCurrentUseAssetsVersion())
    if (needsAssets && !(await this.checkAssetsFileExistsInWithVersion(assets))) return

    if (await codePatches.isNewPatchAvailable()) {
      if (!(await this.checkCodeIfNeedUpdate(version)) || !(await this._downloadPatch(version))) return
      if (needsAssets) await this._useAssets(assets)
      if (isHint === 1) this.restartIsReady = true
      if (exhibitVersion) await KxSharedPrefsUtil.setString(shownVersionKey(version), exhibitVersion)
    } else if (needsAssets && version === (await HotfixRepository.getAppCodeVersion())) {
      // The new code is already running, but the pictures that belong to it are not in use yet.
      await this._useAssets(assets)
    }
  }

  /** Downloads this version of the app's code. Resolves to whether it will run at the next start of the app. */
  private async _downloadPatch(version: string): Promise<boolean> {
    const expected = numberOf(HotfixRepository.getLastVersionPart(version))
    for (let i = 0; i < PATCH_DOWNLOADS; i++) {
      await codePatches.downloadPatch()
      if ((await codePatches.next()) >= expected) return true
    }
    return false
  }

  async checkCodeIfNeedUpdate(version: string): Promise<boolean> {
    if (!version) return false
    return AppVersionRepository.compareVersion(version, await HotfixRepository.getAppCodeVersion()) === 1
  }

  async updateShowVersion() {
    const code = await HotfixRepository.getAppCodeVersion()
    const shown = KxSharedPrefsUtil.getString(shownVersionKey(code)) ?? code
    this.showVersion = `${shown}.${await this.getCurrentUseAssetsVersion()}`
  }
}
