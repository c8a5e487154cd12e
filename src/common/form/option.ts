import { computed } from 'vue'
import type { Id } from '@/kernel/record'

/** The value of an option. Choices are stored as this value, not as a position, because the list may be reloaded. */
export type Key = string | Id

export interface Option<T extends Key = string, Label extends string = string> {
  /** Returned when the option is chosen. */
  value: T
  /**
   * A translation key, or a text that is already translated. For a list with keys only, use the type
   * `Option<number, TextKey>[]`: the compiler then checks the keys.
   */
  label: Label
}

interface Row<T extends Key> extends Option<T> {
  isSelected: boolean
  isGone: boolean
}

/**
 * The rows of an open list, which change with its options. An option that is removed stays in its place, disabled,
 * so that the rows don't move under the player's finger.
 */
export const rowsOf = <T extends Key>(list: {
  readonly options: readonly Option<T>[]
  readonly selected: T
}) =>
  computed<Row<T>[]>((before = []) => {
    const rows = new Map(before.map((row) => [row.value, { ...row, isSelected: false, isGone: true }]))
    for (const option of list.options)
      rows.set(option.value, { ...option, isSelected: option.value === list.selected, isGone: false })
    return [...rows.values()]
  })
