export interface DropdownItem<T = unknown> {
  value: T
  /** A catalogue key or a finished text. */
  text: string
}
