import { createHmac } from 'node:crypto'

/**
 * What a receiver checks: the HMAC of the time and the body, with a full stop between them. The time keeps others from sending again
 * what they have overheard.
 */
export const signEvent = (key: string, time: string, body: string) =>
  createHmac('sha256', key).update(`${time}.${body}`).digest('hex')
