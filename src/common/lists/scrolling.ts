import { ref } from 'vue'

/** Whether the player scrolls a list. The page needs every frame then, so whatever can wait does. */
export const scrolling = ref(false)

/** Longer than a thumb rests between two flicks. */
const REST = 500
let last = 0

function look() {
  const rest = last + REST - performance.now()
  if (rest > 0) setTimeout(look, rest)
  else scrolling.value = false
}

export function noteScroll() {
  last = performance.now()
  if (scrolling.value) return
  scrolling.value = true
  setTimeout(look, REST)
}

/** Ends when nothing scrolls. */
export async function calm() {
  while (scrolling.value) await new Promise((done) => setTimeout(done, REST))
}
