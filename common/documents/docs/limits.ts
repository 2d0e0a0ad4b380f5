/** The HTML of one document. Pictures in it are files of their own. */
export const LONGEST_DOC = 1_000_000
export const LONGEST_DOC_COMMENT = 10_000
