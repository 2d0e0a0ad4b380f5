import { refusal } from '#server/core/errors.ts'

/** What people read who wait for a service, if the feature has no words of its own. */
export const refusals = {
  REFUSED: refusal(409, 'SERVICE_REFUSED', 'The service does not let us in with this key.'),
  UNAVAILABLE: refusal(409, 'SERVICE_UNAVAILABLE', 'The service does not answer. Please try again later.'),
  CHANGED: refusal(409, 'SERVICE_CHANGED', 'Somebody has changed this at the service meanwhile.'),
  GONE: refusal(409, 'SERVICE_GONE', 'The service does not have this any more.'),
}
