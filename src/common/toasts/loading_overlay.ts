import { type Overlay, overlays } from '@/kernel/overlays'
import CustomLoadingWidget from './custom_loading_widget.vue'

/** Shows toasts above all pages, one at a time, for 3 s. */
export class LoadingOverlay {
  private static _shown: Overlay | null = null
  private static _timer: ReturnType<typeof setTimeout> | undefined

  static show(icon: string, text: string) {
    LoadingOverlay._hide()
    LoadingOverlay._timer = setTimeout(LoadingOverlay._hide, 3000)
    return (LoadingOverlay._shown = overlays.show(CustomLoadingWidget, { icon, text }))
  }

  private static _hide() {
    clearTimeout(LoadingOverlay._timer)
    LoadingOverlay._shown?.close()
    LoadingOverlay._shown = null
  }
}
