import { ref, watchEffect } from 'vue'
import { countdown } from '@/kernel/countdown'
import { serverNow } from '@/kernel/server_time'

/** The seconds until a moment of the server's clock. A phone that is wrong shows the right ones with the next answer. */
export function timeLeft(until: () => number) {
  const left = ref(0)
  watchEffect((onEnd) =>
    onEnd(countdown((until() - serverNow()) / 1000, (seconds) => (left.value = seconds))),
  )
  return left
}
