import type { AppVersionBean } from '@/api/update/app_version_repository'
import { type Overlay, overlays } from '@/kernel/overlays'
import { hideKeyboard } from '@/kernel/screen'

/** The one upgrade dialog, above all pages: neither the back key nor a change of page closes it. */
export class AppVersionUpgrade {
  private static _shown: { overlay: Overlay; record: AppVersionBean } | null = null

  static async show(record: AppVersionBean) {
    // Loaded first: a dialog whose view never arrives would block the app.
    const { default: widget } = await import('./app_version_upgrade_widget.vue')
    const before = AppVersionUpgrade._shown?.record
    if (before?.downloadStatus === 'downloading' && before.version === record.version) return
    AppVersionUpgrade._hide()
    hideKeyboard()
    AppVersionUpgrade._shown = { overlay: overlays.show(widget, { record }, { modal: true }), record }
  }

  static _hide() {
    AppVersionUpgrade._shown?.overlay.close()
    AppVersionUpgrade._shown = null
  }
}
