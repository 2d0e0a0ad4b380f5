/** There is one for each mailbox. */
export const receivingId = (connectionId: string) => `${connectionId}~receiving`
