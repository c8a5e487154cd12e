import { watchEffect } from 'vue'
import type { FormField } from '@/common/inputs/form_field'

/** Marks a field as wrong, and scrolls to it. */
export function pointTo(field: FormField) {
  field.error = true
  field.element?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** For a field without an input, such as a list of options: sets the element that `pointTo()` scrolls to. */
export function linkElement(field: () => FormField, element: () => HTMLElement | null | undefined) {
  watchEffect(() => (field().element = (element() ?? null) as HTMLInputElement | null), { flush: 'post' })
}
