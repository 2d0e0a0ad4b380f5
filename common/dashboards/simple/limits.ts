/** The first page of everybody's simple view. It stands for good, with or without a title of its own. */
export const HOME_PAGE = 'home'

export const MOST_PAGES = 24
export const LONGEST_PAGE_TITLE = 80
export const LONGEST_WIDGET_TITLE = 100
export const MOST_CLOCKS = 8
