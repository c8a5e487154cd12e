/** What a list page shows. */
export enum ViewState {
  /** The first load has not finished. */
  initializing,
  /** The list shows its content. */
  idle,
  /** Another filter, tab or keyword is being loaded. */
  busy,
  empty,
  /** The load failed and there is nothing to show. */
  error,
}
