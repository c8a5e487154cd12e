import type { FormField } from '@/common/inputs/form_field'

/** Leads the player to a row that needs a change. */
export function pointTo(field: FormField) {
  field.error = true
  field.element?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
