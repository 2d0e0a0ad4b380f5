import { z } from 'zod'
import { id } from '#server/core/inputs.ts'

/** What two browsers settle by way of the server before they talk to each other directly. */
export const peerSignal = {
  to: id,
  type: z.enum(['offer', 'answer', 'ice', 'restart-ice']),
  payload: z.record(z.string(), z.unknown()).optional(),
  transportId: id,
  targetTransportId: id.optional(),
}
