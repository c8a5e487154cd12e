/** The analytics' name for the last shown tab of the search results. */
export const searchType = { current: 'all' }
