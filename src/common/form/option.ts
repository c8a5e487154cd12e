/** Something to choose. What is chosen is held by its name: the list that offers it may be loaded anew. */
export interface Option {
  name: string
  /** What the player reads. */
  label: string
}
