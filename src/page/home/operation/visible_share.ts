import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

/** Tells how much of an element is on the screen, from 0 to 1, whenever that passes one of the steps. */
export function watchVisibleShare(
  element: Readonly<ShallowRef<Element | null>>,
  steps: number[],
  heard: (share: number) => void,
) {
  const observer = new IntersectionObserver((entries) => heard(entries.at(-1)!.intersectionRatio), {
    threshold: steps,
  })
  onMounted(() => observer.observe(element.value!))
  onBeforeUnmount(() => observer.disconnect())
}
