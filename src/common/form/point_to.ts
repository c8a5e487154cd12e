import { watchEffect } from 'vue'
import type { FormField } from '@/common/inputs/form_field'

/** Leads the player to a row that needs a change. */
export function pointTo(field: FormField) {
  field.error = true
  field.element?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** The same for a row whose text is chosen, not typed: in its set-up, tells what the player has to see. */
export function standsHere(field: () => FormField, element: () => HTMLElement | null | undefined) {
  watchEffect(() => (field().element = (element() ?? null) as HTMLInputElement | null), { flush: 'post' })
}
