import { ref } from 'vue'

/** Whether the player is scrolling a list. Work that can wait is put off then, so that the list moves smoothly. */
export const scrolling = ref(false)

/** After this many milliseconds without movement, scrolling has ended. Longer than a pause between two swipes. */
const REST = 500
let last = 0

function checkEnd() {
  const rest = last + REST - performance.now()
  if (rest > 0) setTimeout(checkEnd, rest)
  else scrolling.value = false
}

export function noteScroll() {
  last = performance.now()
  if (scrolling.value) return
  scrolling.value = true
  setTimeout(checkEnd, REST)
}

/** Resolves when no list is being scrolled. */
export async function scrollEnd() {
  while (scrolling.value) await new Promise((done) => setTimeout(done, REST))
}
