import { type AppVersionBean, AppVersionRepository } from '@/api/update/app_version_repository'
import { State } from '@/kernel/controller'
import { tr } from '@/translation/message'

/** Downloads a new version of the app, and opens the system's installer for it. */
export class AppVersionUpgradeWidgetState extends State {
  /** How much of the package has been downloaded, from 0 to 1. */
  progress: number
  private _cancel: AbortController | null = null

  constructor(readonly record: AppVersionBean) {
    super()
    this.progress = record.downloadStatus === 'completed' ? 1 : 0
  }

  get isForced() {
    return this.record.type === 1
  }

  async downloadApk() {
    const { record } = this
    const cancel = (this._cancel = new AbortController())
    this.progress = 0
    record.downloadStatus = 'downloading'
    const path = await AppVersionRepository.downloadApk(
      record.appUrl ?? '',
      record.path,
      cancel,
      (part) => (this.progress = part),
    )
    if (path) this.progress = 1
    record.downloadStatus = path ? 'completed' : 'failed'
  }

  cancelDownload() {
    this._cancel?.abort()
  }

  async install() {
    if (!(await AppVersionRepository.installApk(this.record.path))) this.record.downloadStatus = 'failed'
  }

  _getProgressNumberString() {
    return this.record.downloadStatus === 'downloading' ? `${(this.progress * 100).toFixed(0)}%` : ''
  }

  _getProgressString() {
    if (this.record.downloadStatus !== 'downloading') return ''
    return `(${this.record.getAppSizeString(this.progress)}/${this.record.getAppSizeString(1)})`
  }

  _getDownloadCompleteString() {
    return this.record.downloadStatus === 'completed' ? tr('common_multiple_upgrade_complete') : ''
  }

  _getDownloadFailedString() {
    return this.record.downloadStatus === 'failed' ? tr('common_multiple_upgrade_fail') : ''
  }
}
