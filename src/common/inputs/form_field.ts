import { type Filter, TextField } from '@/kernel/text_field'

/** The text of a form row, with the mark that something is wrong with it. */
export class FormField extends TextField {
  error = false

  constructor(filter?: Filter) {
    super('', filter)
  }
}
