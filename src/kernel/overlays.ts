import { type Component, markRaw, shallowReactive } from 'vue'
import { leaveFocus } from './dialog_focus'
import { lazyView, type LazyView, type PropsOf } from './lazy_view'

export interface Overlay {
  readonly id: number
  readonly view: Component
  readonly props: Record<string, unknown>
  /** Whether the view keeps taps and keys from everything below. */
  readonly modal: boolean
  /** Whether taps are ignored, because the player can't have seen yet what he taps. */
  sudden: boolean
  close(): void
}

const shown = shallowReactive<Overlay[]>([])
let nextId = 1

/** Views above all pages, which stay open when a page closes, such as toasts. The newest is on top. */
export const overlays = {
  shown: shown as readonly Overlay[],

  show<V extends Component | LazyView>(view: V, props: PropsOf<V>, { modal = false } = {}): Overlay {
    const restoreFocus = modal ? leaveFocus() : undefined
    const overlay = shallowReactive<Overlay>({
      id: nextId++,
      view: markRaw(lazyView(view)),
      props: props as Record<string, unknown>,
      modal,
      sudden: modal,
      close() {
        const at = shown.indexOf(overlay)
        if (at < 0) return
        shown.splice(at, 1)
        void restoreFocus?.()
      },
    })
    shown.push(overlay)
    return overlay
  },

  /** The index of the topmost modal view, or -1. */
  get modalIndex() {
    return shown.findLastIndex((overlay) => overlay.modal)
  },

  get modal() {
    return overlays.modalIndex >= 0
  },
}
