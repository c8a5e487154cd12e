import { getCurrentInstance, nextTick, onErrorCaptured } from 'vue'

/** Calls `close` if the view inside this component fails and draws nothing. The error is still reported. */
export function onBlank(close: () => void) {
  const self = getCurrentInstance()!.proxy!
  onErrorCaptured(() => {
    void nextTick(() => self.$el instanceof Comment && close())
  })
}
