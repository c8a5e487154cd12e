import { type Filter, TextField } from '@/kernel/text_field'
import { trimmed } from './form_filters'

/** The text of a form row, with the mark that something is wrong with it. */
export class FormField extends TextField {
  error = false

  constructor(filter: Filter = trimmed) {
    super('', filter)
  }
}
