import { type Overlay, overlays } from '@/kernel/overlays'
import CustomLoadingWidget from './custom_loading_widget.vue'

const SHOWN_FOR = 3000

/** Shows toasts above all pages, one at a time. */
export class LoadingOverlay {
  private static _shown: Overlay | null = null
  private static _timer: ReturnType<typeof setTimeout> | undefined

  /** A toast stays for 3 s, or longer if `time` says so (in milliseconds). */
  static show(icon: string, text: string, time = 0) {
    LoadingOverlay._hide()
    LoadingOverlay._timer = setTimeout(LoadingOverlay._hide, Math.max(time, SHOWN_FOR))
    return (LoadingOverlay._shown = overlays.show(CustomLoadingWidget, { icon, text }))
  }

  private static _hide() {
    clearTimeout(LoadingOverlay._timer)
    LoadingOverlay._shown?.close()
    LoadingOverlay._shown = null
  }
}
