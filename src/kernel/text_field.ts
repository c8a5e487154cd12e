import { type Directive, watch } from 'vue'
import { State } from './controller'

/**
 * What the player has just done to a text. Filters need it where the same text means different things: a typed "1,5" may
 * become "1,500", a pasted one is complete.
 */
export interface Edit {
  /** What he has put in: one letter, or all that was pasted. Empty when he has deleted something. */
  text: string
  /** By the keyboard; `false` when it was pasted, or filled in by the phone. */
  isTyped: boolean
  /** The place of its first letter in the new text. After a deletion, where the caret stands. */
  at: number
}

/**
 * Gets the text as the edit would leave it (`next`) and as it was (`before`), and gives back what the field shall hold.
 * `null` undoes the edit.
 */
export type Filter = (next: string, before: string, edit: Edit) => string | null

type Input = HTMLInputElement | HTMLTextAreaElement

/**
 * A text being typed: `<input v-field="field" />` shows it and keeps it up to date. It belongs to a state, not to the
 * page: whoever comes back finds what he has typed.
 */
export class TextField extends State {
  text = ''
  focused = false
  /** The one that shows it now; `null` while no page does. */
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

  /**
   * What the element shows after an edit; usually `text`. Names are kept without the blank at their end. If the element
   * lost it as well, nobody could type "Maria Cruz".
   */
  shownAfter(typed: string) {
    return typed.trimEnd() === this.text ? typed : this.text
  }
  /** The player has gone on to something else, or the page has closed. Fields tidy up here what was typed. */
  leave() {
    this.focused = false
  }
}

/** Browsers tell of an edit in different ways, and nothing at all when the phone fills a field in. */
function editOf(input: Input, { inputType = '', data = null }: Partial<InputEvent> = {}): Edit {
  const isComposed = inputType === 'insertCompositionText'
  const isGone = /^(delete|history)/.test(inputType)
  // Many keyboards report the whole word at each letter: "M", "Ma", "Mar". Only the last one is new, and the word would
  // pass for a pasted one.
  const text = isComposed ? (data ?? '').slice(-1) : (data ?? (isGone ? '' : input.value))
  const end = input.selectionStart ?? input.value.length
  return { text, isTyped: isComposed || inputType === 'insertText', at: Math.max(0, end - text.length) }
}

const ties = new WeakMap<Input, { field: TextField; untie: () => void }>()

function tie(input: Input, field: TextField) {
  let composing = false
  // The last `beforeinput`. In older web views the `input` that follows doesn't say what was pasted.
  let announced: InputEvent | undefined
  let isRefused = false
  const write = (text: string) => {
    if (input.value === text) return
    // The browser moves the caret to the end of a value that is set. It belongs where the player was typing.
    const fromEnd = input.value.length - (input.selectionStart ?? input.value.length)
    input.value = text
    if (document.activeElement !== input || input.selectionStart === null) return
    const caret = Math.max(0, text.length - fromEnd)
    input.setSelectionRange(caret, caret)
  }
  const show = () => {
    // If the value changed in the middle of a word, such keyboards would put the word in twice, or lose letters.
    // `compositionend` shows what the filter has made of it.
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
  // `vField` gets only the element, and finds its field here.
  ties.set(input, {
    field,
    untie() {
      for (const [event, handler] of Object.entries(handlers)) input.removeEventListener(event, handler)
      unwatch()
      // A page that follows with the same field has tied it to its own element already.
      if (field.element !== input) return
      field.element = null
      field.leave()
    },
  })
}

/** Ties a field to an input or a text area, also when the page puts another field into the same element. */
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
