/** So many characters a comment can have, with its mentions. */
export const MOST_CHARACTERS = 20_000
