/** The same search for all who show them, so that they share one reading. */
export const docComments = (doc_id: string) => ({ query: { doc_id }, sort: '-created_date', limit: 50 }) as const
