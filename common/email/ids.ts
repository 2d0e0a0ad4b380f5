/** There is one for each mailbox. */
export const receivingId = (connectionId: string) => `${connectionId}~receiving`
/** The code that was sent last to the address of a mailbox. */
export const challengeId = (connectionId: string) => `${connectionId}~sender`
/** What a mailbox does by itself. */
export const policyId = (connectionId: string) => `${connectionId}~policy`
