import { computed } from 'vue'
import type { Id } from '@/kernel/record'

/** A choice is kept as a name or a number: the list that offers it may be loaded anew meanwhile. */
export type Key = string | Id

/** Something to choose. */
export interface Option<T extends Key = string, Label extends string = string> {
  /** What the choice gives back. */
  value: T
  /** A catalogue key or a finished text. Lists of keys alone are `Option<number, TextKey>[]`: no misspelt one compiles. */
  label: Label
}

interface Row<T extends Key> extends Option<T> {
  isSelected: boolean
  isGone: boolean
}

/**
 * The rows of an open list, which follows what is offered. They keep their places under a finger: what has left the
 * offer stays where it was, and can't be taken.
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
