import { ref, watchEffect } from 'vue'
import { countdown } from '@/kernel/countdown'
import { serverNow } from '@/kernel/server_time'

/** Counts down the seconds until a time of the server's clock. The phone's clock may be wrong. */
export function timeLeft(until: () => number) {
  const left = ref(0)
  watchEffect((onEnd) =>
    onEnd(countdown((until() - serverNow()) / 1000, (seconds) => (left.value = seconds))),
  )
  return left
}
