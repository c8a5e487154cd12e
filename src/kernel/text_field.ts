import { type Directive, watch } from 'vue'
import { State } from './controller'

/** The last change to a text. Filters need it: a typed "1,5" may still become "1,500", a pasted "1,5" is complete. */
export interface Edit {
  /** The text that was added: one letter, or all that was pasted. Empty after a deletion. */
  text: string
  /** Whether the player typed the text; `false` if it was pasted, or filled in by the phone. */
  isTyped: boolean
  /** Where the added text begins in the new text. After a deletion, the position of the caret. */
  at: number
}

/** Receives the text after and before an edit, and returns the text that the field keeps. `null` undoes the edit. */
export type Filter = (next: string, before: string, edit: Edit) => string | null

type Input = HTMLInputElement | HTMLTextAreaElement

/**
 * The text of an input: `<input v-field="field" />` shows it and keeps it up to date. It belongs to a state, not to
 * the page, so the text is still there when the player comes back.
 */
export class TextField extends State {
  text = ''
  focused = false
  /** Whether the player has typed into the field. Late data from the server must not replace his text then. */
  isTouched = false
  /** The input that shows the text; `null` while no page does. */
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
  /** Replaces the whole text as if the player had pasted `text`, so that the filter is applied. */
  paste(text: string) {
    this.text = this.filter(text, this.text, { text, isTyped: false, at: 0 }) ?? this.text
  }

  /**
   * What the input shows after an edit; usually `text`. A name is kept without the space at its end, but the input
   * still has to show that space, or nobody could type "Maria Cruz".
   */
  shownAfter(typed: string) {
    return typed.trimEnd() === this.text ? typed : this.text
  }
  /** Called when the field loses the focus or the page closes. Subclasses tidy up the text here. */
  leave() {
    this.focused = false
  }
}

/** Finds out what an edit has changed. Browsers report this in different ways, and not at all for autofill. */
function editOf(input: Input, { inputType = '', data = null }: Partial<InputEvent> = {}): Edit {
  const isComposed = inputType === 'insertCompositionText'
  const isGone = /^(delete|history)/.test(inputType)
  // Many keyboards report the whole word at each letter: "M", "Ma", "Mar". Only its last letter is new. The whole
  // word would look like pasted text.
  const text = isComposed ? (data ?? '').slice(-1) : (data ?? (isGone ? '' : input.value))
  const end = input.selectionStart ?? input.value.length
  return { text, isTyped: isComposed || inputType === 'insertText', at: Math.max(0, end - text.length) }
}

const ties = new WeakMap<Input, { field: TextField; untie: () => void }>()

function tie(input: Input, field: TextField) {
  let composing = false
  // The most recent `beforeinput` event. In older web views, the `input` event after it lacks the pasted text.
  let announced: InputEvent | undefined
  let isRefused = false
  const write = (text: string) => {
    if (input.value === text) return
    // Setting a value moves the caret to its end, so put it back to where the player was typing.
    const fromEnd = input.value.length - (input.selectionStart ?? input.value.length)
    input.value = text
    if (document.activeElement !== input || input.selectionStart === null) return
    const caret = Math.max(0, text.length - fromEnd)
    input.setSelectionRange(caret, caret)
  }
  const show = () => {
    // Changing the text while a keyboard composes a word would garble it. `compositionend` shows the filtered text.
    if (!composing) write(isRefused ? field.text : field.shownAfter(input.value))
  }
  const handlers: Record<string, (event: Event) => void> = {
    beforeinput: (event) => (announced = event as InputEvent),
    input() {
      const text = field.filter(input.value, field.text, editOf(input, announced))
      announced = undefined
      isRefused = text === null
      field.isTouched = true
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
  // Lets `vField` find the field that an element is linked to.
  ties.set(input, {
    field,
    untie() {
      for (const [event, handler] of Object.entries(handlers)) input.removeEventListener(event, handler)
      unwatch()
      // The next page may already have linked the same field to its own input.
      if (field.element !== input) return
      field.element = null
      field.leave()
    },
  })
}

/** Links a `TextField` to an input or text area. The page may later pass another field for the same element. */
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
