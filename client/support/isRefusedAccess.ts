import { isAxiosError } from 'axios'

/** The server does not let the person see this, or not any more. */
export const isRefusedAccess = (error: unknown) =>
  isAxiosError(error) && [401, 403, 404].includes(error.response?.status ?? 0)
