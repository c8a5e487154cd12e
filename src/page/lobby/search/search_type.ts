/** The tab of the search results that was shown last, by its name in the analytics. */
export const searchType = { current: 'all' }
