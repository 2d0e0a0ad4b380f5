import { isAxiosError } from 'axios'
import type { DuplicateCandidate } from '#common/crm/customers/functions.ts'

/** Who has the same number or address, if that is why a customer was not saved. */
export const candidatesIn = (error: unknown) =>
  isAxiosError<{ candidates?: DuplicateCandidate[] }>(error) ? error.response?.data?.candidates : undefined
