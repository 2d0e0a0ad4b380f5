/** As long as nobody has given it another name, everybody reads it in their own language. */
export const FIRST_LIBRARY_NAME = 'Team files'
