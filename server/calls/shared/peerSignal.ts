import { z } from 'zod'

const id = z.string().min(1).max(200)

/** What two browsers settle by way of the server before they talk to each other directly. */
export const peerSignal = {
  to: id,
  type: z.enum(['offer', 'answer', 'ice', 'restart-ice']),
  payload: z.record(z.string(), z.unknown()).optional(),
  transportId: id,
  targetTransportId: id.optional(),
}
