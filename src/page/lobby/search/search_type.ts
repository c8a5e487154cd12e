/** The tab of search results that was shown last, as the analytics know it. */
export const searchType = { current: 'all' }
