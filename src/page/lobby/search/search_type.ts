/** The tab of the search results that was shown most recently, by its name in the analytics. */
export const searchType = { current: 'all' }
