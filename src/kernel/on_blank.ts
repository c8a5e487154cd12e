import { getCurrentInstance, nextTick, onErrorCaptured } from 'vue'

/** Runs `close` when the view in this component has failed and draws nothing. The error is reported all the same. */
export function onBlank(close: () => void) {
  const self = getCurrentInstance()!.proxy!
  onErrorCaptured(() => {
    void nextTick(() => self.$el instanceof Comment && close())
  })
}
