import { type Directive, watch } from 'vue'
import { State } from './controller'

/** What the player has just done to a text, as the platform tells it. */
export interface Edit {
  /** What he has put in: a letter, or all that came at once. Empty when he has taken something away. */
  text: string
  /** By the keyboard; else it was pasted, or filled in by the phone. */
  isTyped: boolean
  /** Where it has come to stand. */
  at: number
}

/** Tells what an edit leaves in the field; `null` refuses it. */
export type Filter = (next: string, before: string, edit: Edit) => string | null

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
  /** Takes a text that comes from elsewhere, as if it had been pasted over the one that stands here. */
  paste(text: string) {
    this.text = this.filter(text, this.text, { text, isTyped: false, at: 0 }) ?? this.text
  }

  /** What the element shows. A blank at the end doesn't count, but another word may follow it. */
  shownAfter(typed: string) {
    return typed.trimEnd() === this.text ? typed : this.text
  }
  /** The player has left it. */
  leave() {
    this.focused = false
  }
}

function editOf(input: Input, { inputType = '', data = null }: Partial<InputEvent> = {}): Edit {
  const isComposed = inputType === 'insertCompositionText'
  const isGone = /^(delete|history)/.test(inputType)
  // A word that is still being composed comes whole each time.
  const text = isComposed ? (data ?? '').slice(-1) : (data ?? (isGone ? '' : input.value))
  const end = input.selectionStart ?? input.value.length
  return { text, isTyped: isComposed || inputType === 'insertText', at: Math.max(0, end - text.length) }
}

const ties = new WeakMap<Input, { field: TextField; untie: () => void }>()

function tie(input: Input, field: TextField) {
  let composing = false
  // Older web views say only beforehand what is being pasted.
  let announced: InputEvent | undefined
  let isRefused = false
  const write = (text: string) => {
    if (input.value === text) return
    const fromEnd = input.value.length - (input.selectionStart ?? input.value.length)
    input.value = text
    if (document.activeElement !== input || input.selectionStart === null) return
    const caret = Math.max(0, text.length - fromEnd)
    input.setSelectionRange(caret, caret)
  }
  const show = () => {
    // A keyboard that still composes a word loses or doubles letters when the value changes under it.
    if (!composing) write(isRefused ? field.text : field.shownAfter(input.value))
  }
  const handlers: Record<string, (event: Event) => void> = {
    beforeinput: (event) => (announced = event as InputEvent),
    input() {
      const text = field.filter(input.value, field.text, editOf(input, announced))
      announced = undefined
      isRefused = text === null
      field.text = text ?? field.text
      show()
    },
    compositionstart: () => (composing = true),
    compositionend() {
      composing = false
      show()
    },
    focus: () => (field.focused = true),
    blur() {
      field.leave()
      write(field.text)
    },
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
      field.leave()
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
