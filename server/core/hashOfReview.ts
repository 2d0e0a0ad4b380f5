import { createHash } from 'node:crypto'

/** Stands for what somebody has seen before they confirm it. If it has changed since, the hash is another one. */
export const hashOfReview = (seen: unknown) => createHash('sha256').update(JSON.stringify(seen)).digest('hex')
