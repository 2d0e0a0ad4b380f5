import { isRequestError } from '#client/core/http/RequestError.ts'
import type { DuplicateCandidate } from '#common/crm/customers/functions.ts'

/** Who has the same number or address, if that is why a customer was not saved. */
export const candidatesIn = (error: unknown) =>
  isRequestError<{ candidates?: DuplicateCandidate[] }>(error) ? error.response?.data?.candidates : undefined

/** Which numbers and addresses would go, if that is why: somebody has to say for what reason. */
export const takenIn = (error: unknown) =>
  isRequestError<{ taken?: string[] }>(error) ? error.response?.data?.taken : undefined
