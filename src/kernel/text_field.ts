import { type Directive, watch } from 'vue'
import { State } from './controller'

/** Tells what an edit leaves in the field; `null` refuses it. */
export type Filter = (next: string, before: string) => string | null

type Input = HTMLInputElement | HTMLTextAreaElement

/** A text being typed. It lives in a state and outlives the page; `v-field` ties it to an element. */
export class TextField extends State {
  text = ''
  focused = false
  /** The element it is tied to now. */
  element: Input | null = null

  constructor(text = '', filter?: Filter) {
    super()
    this.text = text
    this.filter = filter ?? ((next) => next)
  }
  readonly filter: Filter

  focus() {
    this.element?.focus()
  }
  blur() {
    this.element?.blur()
  }
  clear() {
    this.text = ''
  }
}

const ties = new WeakMap<Input, { field: TextField; untie: () => void }>()

function tie(input: Input, field: TextField) {
  let composing = false
  const show = () => {
    // A keyboard that still composes a word loses or doubles letters when the value changes under it.
    if (composing || input.value === field.text) return
    const fromEnd = input.value.length - (input.selectionStart ?? input.value.length)
    input.value = field.text
    if (document.activeElement !== input || input.selectionStart === null) return
    const caret = Math.max(0, field.text.length - fromEnd)
    input.setSelectionRange(caret, caret)
  }
  const read = () => {
    field.text = field.filter(input.value, field.text) ?? field.text
    show()
  }
  const handlers: Record<string, () => void> = {
    input: read,
    compositionstart: () => (composing = true),
    compositionend() {
      composing = false
      read()
    },
    focus: () => (field.focused = true),
    blur: () => (field.focused = false),
  }
  for (const [event, handler] of Object.entries(handlers)) input.addEventListener(event, handler)
  const unwatch = watch(() => field.text, show)
  input.value = field.text
  field.element = input
  ties.set(input, {
    field,
    untie() {
      for (const [event, handler] of Object.entries(handlers)) input.removeEventListener(event, handler)
      unwatch()
      if (field.element !== input) return
      field.element = null
      field.focused = false
    },
  })
}

export const vField: Directive<Input, TextField> = {
  beforeMount: (input, { value }) => tie(input, value),
  updated(input, { value }) {
    const tied = ties.get(input)
    if (tied?.field === value) return
    tied?.untie()
    tie(input, value)
  },
  beforeUnmount: (input) => ties.get(input)?.untie(),
}
