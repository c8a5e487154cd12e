import type { AppVersionBean } from '@/api/update/app_version_repository'
import { type Overlay, overlays } from '@/kernel/overlays'

/** The dialog that offers a new version of the app. It stays above all pages, and the back key doesn't close it. */
export class AppVersionUpgrade {
  private static _shown: { overlay: Overlay; record: AppVersionBean } | null = null

  static async show(record: AppVersionBean) {
    // Loads the view before the dialog opens: if loading failed, an empty dialog would block the app.
    const { default: widget } = await import('./app_version_upgrade_widget.vue')
    const before = AppVersionUpgrade._shown?.record
    if (before?.downloadStatus === 'downloading' && before.version === record.version) return
    AppVersionUpgrade._hide()
    AppVersionUpgrade._shown = { overlay: overlays.show(widget, { record }, { modal: true }), record }
  }

  static _hide() {
    AppVersionUpgrade._shown?.overlay.close()
    AppVersionUpgrade._shown = null
  }
}
