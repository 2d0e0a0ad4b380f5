import { isRequestError } from '#client/core/http/RequestError.ts'
import type { DuplicateCandidate } from '#common/crm/customers/functions.ts'

/** Who has the same number or address, if that is why a customer was not saved. */
export const candidatesIn = (error: unknown) =>
  isRequestError<{ candidates?: DuplicateCandidate[] }>(error) ? error.response?.data?.candidates : undefined
