import { type Filter, TextField } from '@/kernel/text_field'
import { trimmed } from './form_filters'

/** The text of a form row. `error` marks it as wrong. */
export class FormField extends TextField {
  error = false

  constructor(filter: Filter = trimmed) {
    super('', filter)
  }
}
