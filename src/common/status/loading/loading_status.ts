/** The state of a sheet that loads its data once. */
export type LoadingStatus = 'loading' | 'success' | 'error'
