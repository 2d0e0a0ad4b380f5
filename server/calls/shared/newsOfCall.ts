// Under these people are told of a call before they are in it. Whoever is there need not read that any more.

/** They have missed it. */
export const missedCall = (call: string) => `missed call ${call}`

/** A meeting begins soon. */
export const meetingBegins = (meeting: string) => `meeting begins ${meeting}`
