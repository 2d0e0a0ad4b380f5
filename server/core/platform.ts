/** Where the platform keeps its own records. No workspace of people has this id, since nobody chooses one. */
export const PLATFORM = 'platform'
