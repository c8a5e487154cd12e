/** Of a sheet that loads once. */
export type LoadingStatus = 'loading' | 'success' | 'error'
