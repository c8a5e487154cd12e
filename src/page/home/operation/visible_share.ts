import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

/** Calls `onChange` with the visible share of an element, from 0 to 1, whenever that share passes one of `steps`. */
export function watchVisibleShare(
  element: Readonly<ShallowRef<Element | null>>,
  steps: number[],
  onChange: (share: number) => void,
) {
  const observer = new IntersectionObserver((entries) => onChange(entries.at(-1)!.intersectionRatio), {
    threshold: steps,
  })
  onMounted(() => observer.observe(element.value!))
  onBeforeUnmount(() => observer.disconnect())
}
